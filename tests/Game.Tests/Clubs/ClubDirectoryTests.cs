/*
 * Walks through the club directory: cards, countries, search and the player's own club. Lists
 * reach the client as allClubs or myClub messages, which the tests write by hand, delay or drop
 * before tapping through the pages. Results are read from the visible cards, from Clubsdatamanager
 * and Clubchatmanager, and from the requests the server received. Several tests let an answer
 * arrive after the player has moved on, when it must not change the page now open.
 */
using Avalonia.Automation.Peers;
using Avalonia.VisualTree;

namespace Game.Tests;

public class ClubDirectoryTests
{
    [AvaloniaFact]
    public void A_card_cuts_its_line_and_a_row_without_an_id_costs_the_others_nothing()
    {
        using var game = new Testgame().GoToClubs();
        // The longest line a card shows whole. One letter more and the card keeps the first 28 and
        // adds four dots.
        string fits = new('a', 28);
        // The middle entry has no _id and must be dropped without taking its neighbours along. The
        // last one names a card picture that does not exist.
        game.World.Wire.Send("allClubs", $$"""
            {"clubs":[{"_id":"1","name":"One","description":"{{fits}}","countryId":-1},{"name":"Nameless"},
                      {"_id":"2","name":"Two","description":"{{fits}}b","countryId":151,"card":"../unknown"}]}
            """, LineKind.Club);
        game.PassUntil(() => game.CanTap("Two"));

        var cards = game.Window.GetVisualDescendants().OfType<ClubCard>().ToList();
        Assert.Equal([fits, fits + "...."], cards.Select(card => card.Detail));
        // The name given to assistive technology keeps the full line, even where the card cuts it.
        Assert.Equal(
            [$"One. {fits}", $"Two. {fits}b"],
            game.Window.GetVisualDescendants().OfType<ClubKey>().Select(card => ControlAutomationPeer.CreatePeerForElement(card.key).GetName()));
        // Country -1 gets the globe, and 151 ends up without a flag.
        Assert.Equal([Art.Picture("globe"), null], cards.Select(card => card.Flag));
    }

    [AvaloniaFact]
    public void The_clubs_of_a_country_and_the_recommended_ones_never_take_each_others_place()
    {
        using var game = new Testgame().GoToClubs();
        int recommended = Clubsdatamanager.instance.clubsDataListRecommended.Count;
        // The recommended list is asked for first but arrives three seconds late, when the player
        // has already chosen a country.
        game.World.Wire.Delay("allClubs", 3, times: 1);
        Exploresection.instance.getFreshExploreListFromServer();
        game.TapInClubs("UAE");

        // The last request must be the one for the country, whatever order the answers come in.
        Assert.Equal(5, game.World.Wire.Received("fetchAllClubs")[^1]["countryId"].Int);
        Assert.Equal(recommended, Clubsdatamanager.instance.clubsDataListRecommended.Count);
        Assert.True(game.Sees("United Arab Emirates Clubs") && !game.Sees("Tea and Sixes"));
        Assert.Contains("United Arab Emirates_club_sorted", game.Tracked());

        game.TapInClubs("Pearl Divers").DoInClubs(Clubchatmanager.instance.onClubChatExist);
        Assert.True(game.CanTap("Random join"));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_late_list_of_a_country_is_shown_neither_as_the_next_ones_nor_as_recommended(bool isPlainServer)
    {
        using var game = new Testgame { HasPlainServer = isPlainServer }.GoToClubs();
        int recommended = Clubsdatamanager.instance.clubsDataListRecommended.Count;
        // Twelve seconds is longer than the client waits. Egypt is given up first, and its list
        // arrives during the five seconds in which India is already open.
        game.World.Wire.Delay("allClubs", 12, times: 1);
        game.Tap("Egypt");
        game.PassUntil(() => game.Sees("The club server did not answer. Please try again."));
        game.Pass(.5);
        game.Tap("India");
        game.Pass(5);
        Assert.True(game.Sees("India Clubs") && !game.CanTap("Tea and Sixes"), string.Join(" | ", game.Names()));
        Assert.Equal(recommended, Clubsdatamanager.instance.clubsDataListRecommended.Count);
    }

    [AvaloniaFact]
    public void A_search_needs_four_letters()
    {
        using var game = new Testgame().GoToClubs().TapInClubs("Search clubs");
        foreach (var (typed, answer) in new[] { ("", "Please enter club name!"), ("owl", "Club name is to short"), ("owls", "Night Owls") })
        {
            game.Type("Club name", typed);
            game.TapInClubs("Search");
            Assert.True(game.Sees(answer));
        }

        Assert.True(game.Sees("Search results for 'owls'"));
        // The empty and the three-letter entry were stopped on the page, so the search for "owls"
        // is the one request sent.
        Assert.Single(game.World.Wire.Received("fetchAllClubs"));
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(1)]
    public void The_own_club_is_founded_visited_and_deleted_also_where_the_server_tells_of_it_only_when_asked(int unaskedLost)
    {
        using var game = new Testgame().GoToClubs().TapInClubs("My clubs");
        Assert.True(game.Sees("You havent joined any Club."));
        // With one message lost, the client does not hear of its new club unasked and has to fetch
        // it. With 0 the news arrives by itself.
        game.World.Wire.Drop("myClub", times: unaskedLost);
        game.TapInClubs("Create your club", "Enter");
        Assert.Equal(game.Account.Name, Clubchatmanager.instance.chatdata?.name);

        // Earlier requests are cleared, so that the counts below cover just the way out of the
        // room: one look at the own club and none at the catalogue.
        game.World.Wire.Forget();
        game.DoInClubs(Clubchatmanager.instance.onClubChatExist);
        Assert.Equal((1, 0), (game.World.Wire.Received("fetchMyClub").Count, game.World.Wire.Received("fetchAllClubs").Count));
        game.TapInClubs("Recent");
        Assert.Equal(game.Account.Name, game.Find<ClubCard>().Text);
        game.TapInClubs("Following");
        Assert.True(game.Sees("You are not following any Club."));

        // The same loss again, this time for the news that the club is gone.
        game.World.Wire.Drop("myClub", times: unaskedLost);
        game.TapInClubs("Delete my club", "Delete");
        Assert.True(game.CanTap("Create your club"));
        Assert.Null(game.Clubs.OwnedBy(game.Account));
    }

    [AvaloniaFact]
    public void An_own_club_that_is_deleted_on_the_way_into_it_has_no_room_left()
    {
        using var game = new Testgame().FoundClub();
        // The welcome into the room is held up for half a second, so that the deletion is asked
        // for while the player is still entering.
        game.World.Wire.Delay("clubVisiter", .5, times: 1);
        game.Tap("Enter");
        game.Tap("Delete my club");
        game.TapInClubs("Delete");
        Assert.Null(Clubchatmanager.instance.chatdata);
        Assert.True(game.CanTap("Create your club"));
    }
}
