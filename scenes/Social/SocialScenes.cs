/*
 * Brings a test game to the message threads, the buddy lists, a chat, the referral pages, and the
 * sharing and link questions for drawing. Residents of the test server play the other people, and
 * Line gives them words in the language being drawn. Talk, NoReferrals and Question are starting
 * points that other scenes go on from. Whatever changes how the server or the wire behaves is set
 * just before the step it should strike, so that the steps before it still work.
 */
using Server;

namespace Scenes;

static class SocialScenes
{
    /// <summary>
    /// The two texts in a row say the same thing, one for each language. Threads befriends as many
    /// residents as there are rows, and Talk asks for rows up to number 4, so removing one breaks
    /// it.
    /// </summary>
    static readonly (string English, string Arabic)[] Lines =
    [
        ("Thank you for the rose", "شكراً على الوردة"),
        ("Team up on Friday?", "نلعب كفريق يوم الجمعة؟"),
        ("Good game!", "لعبة جميلة!"),
        ("That third six was not fair 😂", "الستة الثالثة لم تكن عادلة 😂"),
        ("Revenge tonight? I bring the tea, you bring the luck.", "نلعب الليلة؟ الشاي عليّ والحظ عليك."),
    ];

    [Scene("social-threads")]
    static void Threads(Testgame game)
    {
        var people = game.GoHome().BefriendResidents(Lines.Length).World.Server.Residents.All;
        game.Receive(people[0], Line(0));
        // Opening the first talk and going back marks it as read; the messages that follow are
        // left unopened, so the list shows both kinds.
        game.TalkTo(people[0].Name).TapEach("Back", "Messages");
        // Starts at 1 because row 0 has already been sent. With five rows, residents 1 to 4 write
        // here.
        for (int number = 1; number < Lines.Length; number++)
            game.Receive(people[number], Line(number));
        // A resident well past the five befriended ones, as the request must come from a stranger.
        // There have to be at least 32 residents.
        game.BeAskedBy(people[31]);
        game.ReceiveFromSystem("Welcome to Zozi Nuzo!");
        game.Pass(.5);
    }

    [Scene("social-buddies")]
    static void Buddies(Testgame game)
    {
        // Set before going home, so the residents already behave this way when the game arrives.
        game.ResidentsSeekCompany = true;
        game.GoHome().BefriendResidents(8).TapEach("Social", "Game buddies");
        game.LetFacesLoad();
    }

    [Scene("social-no-buddies")]
    static void NoBuddies(Testgame game) => game.GoHome().TapEach("Social", "Game buddies");

    [Scene("social-friends-of-a-guest")]
    static void NoFriends(Testgame game) => game.GoHome().TapEach("Social", "Friends");

    [Scene("social-friends")]
    static void Friends(Testgame game)
    {
        game.GoHome().SignInAsNew("Mona");
        game.TapEach("Social", "Friends");
        game.LetFacesLoad();
    }

    [Scene("social-finder")]
    static void Finder(Testgame game)
    {
        // The win goes to the account the guest plays as, before the sign-in below.
        game.GoHome().Account.Stats.FourPlayerWon = 1;
        game.SignInAsNew("Mona").TapEach("Social", "Friends", "Friend finder");
        game.LetFacesLoad();
    }

    [Scene("social-remove")]
    static void Remove(Testgame game) =>
        game.GoHome().BefriendResidents(3).TapEach("Social", "Game buddies", Words.of("Remove {0}", "Noor"));

    [Scene("social-requests")]
    static void Requests(Testgame game)
    {
        game.ResidentsSeekCompany = true;
        game.GoHome().TapEach("Social", "Friend Requests");
        game.LetFacesLoad();
    }

    [Scene("social-online")]
    static void Online(Testgame game)
    {
        // Three dollar signs, because the JSON itself ends in two closing braces, which would
        // count as the end of a value with only two.
        game.GoHome().BefriendResidents(1).Hear("friendOnline", $$$"""{"userId":"{{{game.World.Server.Residents.All[0].Id}}}","FB":{}}""");
        game.Pass(.5);
    }

    [Scene("chat-talk")]
    static void Talk(Testgame game)
    {
        var partner = game.GoHome().World.Server.Residents.All[2];
        game.BeAskedBy(partner);
        // Accepts the request, goes back and opens the talk by the partner's name. The name
        // appears there only once the request is accepted, so the order cannot change.
        game.TapEach("Social", "Friend Requests", Words.of("Accept {0}", partner.Name), "Back", partner.Name);
        game.Receive(partner, Line(2));
        game.SendMessage(Line(3));
        game.Write(partner, Letter.Of(Emoji.Laughing));
        game.Receive(partner, Line(4));
        game.SendMessage(Line(1));
        game.Pass(3.5);
    }

    [Scene("chat-offline-emojis")]
    static void Offline(Testgame game)
    {
        Talk(game);
        // Taken down only after the talk has been held, and only the chat line, so the message
        // below is the one written while offline.
        game.World.Wire.TakeDown(LineKind.Chat);
        game.Pass(.2);
        game.SendMessage(Line(0));
        game.TapEach("Emojis");
    }

    [Scene("chat-delete")]
    static void Delete(Testgame game)
    {
        Talk(game);
        game.TapEach("Delete the messages");
    }

    [Scene("chat-system")]
    static void System(Testgame game)
    {
        game.ResidentsSeekCompany = true;
        game.GoHome().Refer("Omar");
        game.TapEach("Social", "System");
    }

    [Scene("referral-empty")]
    static void NoReferrals(Testgame game) => game.GoHome().TapEach("Rewards", "Invite and earn");

    [Scene("referral-page")]
    static void Referrals(Testgame game)
    {
        game.GoHome().Refer("Omar");
        game.Refer("Lina");
        // NoReferrals goes home once more, so this rests on GoHome working for a game that is
        // already there. The same holds for Member.
        NoReferrals(game);
    }

    [Scene("referral-member")]
    static void Member(Testgame game)
    {
        game.World.Wire.Edit("referralsSent", answer => answer["locValue"] = "$0.05");
        game.GoHome().Refer("Omar");
        // Set on the client after signing in and before the page is opened, which reads it.
        Withdrawmanager.instance.isLoyal = true;
        NoReferrals(game);
    }

    [Scene("referral-collected")]
    static void Collected(Testgame game)
    {
        Referrals(game);
        game.TapEach("Collect");
        game.Pass(1);
    }

    [Scene("referral-ready")]
    static void Ready(Testgame game)
    {
        game.AllowedPopups.Add(Popup.referralrewardready);
        game.GoHome().Refer("Omar");
        game.Pass(1);
    }

    [Scene("referral-offer")]
    static void Offer(Testgame game)
    {
        game.AllowedPopups.Add(Popup.refferalpopup);
        game.GoHome();
        State.queuePopup(Popup.refferalpopup);
        game.Pass(1);
    }

    [Scene("referral-gift")]
    static void Gift(Testgame game)
    {
        var referrer = game.World.Join();
        game.AllowedPopups.Add(Popup.referralreward);
        // The link is opened between launch and home, so the new player already carries the
        // referrer when signing in. The gift takes its own time to come, hence the wait for its
        // words.
        game.Launch().OpenLink($"{game.World.Address}deepLinks/id{referrer.Id}").GoHome().PassUntil(() => game.Sees("A gift for you"));
        game.Pass(1);
    }

    [Scene("share-invitation")]
    static void Invitation(Testgame game)
    {
        NoReferrals(game);
        game.TapEach("WhatsApp");
    }

    [Scene("share-of-own-server")]
    static void OwnServer(Testgame game)
    {
        // Set before Invitation, which builds the message to share. ReferralOfOwnServer does the
        // same before it copies.
        game.CommandForFriends = "./play --serve 0.0.0.0:4580";
        Invitation(game);
    }

    [Scene("referral-of-own-server")]
    static void ReferralOfOwnServer(Testgame game)
    {
        game.CommandForFriends = "./play --serve 0.0.0.0:4580";
        NoReferrals(game);
        game.TapEach("Copy");
    }

    [Scene("share-picture")]
    static void Picture(Testgame game)
    {
        // The end of a game runs for a while before its button works, so the scene waits for the
        // button and not for a fixed time.
        game.GoHome().SitDown().Finish().PassUntil(() => game.CanTap("Share"));
        game.Tap("Share");
        game.Pass(1.6);
    }

    /// <summary>
    /// The other player joins only after GoHome, since the brackets are worked out after the chain
    /// before them. It is that player's board the link leads to.
    /// </summary>
    [Scene("link-question")]
    static void Question(Testgame game) => game.GoHome().OpenLink(game.LinkToBoardOf(game.World.Join())).Pass(.6);

    [Scene("link-of-another-server")]
    static void OtherServer(Testgame game)
    {
        game.LinksElsewhere = [];
        // The link names a host other than this world's, so the game has to treat it as belonging
        // to another server.
        game.GoHome().OpenLink("http://192.0.2.7:4580/l/0123456789abcdef").Pass(1);
    }

    [Scene("link-joining")]
    static void Joining(Testgame game)
    {
        Question(game);
        // Dropped after the question is on the screen and before Join is tapped, so the game goes
        // on waiting for a board that does not come.
        game.World.Wire.Drop("joinPrivateBoard");
        game.Tap("Join");
        game.Pass(11);
    }

    /// <summary>
    /// The language is looked up at the call, so the same scene drawn in both languages gets its
    /// own texts. Numbers outside 0 to 4 throw.
    /// </summary>
    static string Line(int number) => Words.language == Language.arabic ? Lines[number].Arabic : Lines[number].English;
}
