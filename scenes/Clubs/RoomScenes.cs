/*
 * Plays out life in a club room: talk, gifts, seats, following, and a message that meets a dead
 * line. EnterRoom, or Lively where residents should be about, brings the game in. TapInClubs then
 * works the player's keys, while calls such as OtherWrites and ResidentGives act for the rest of
 * the room. A scene is drawn as it stands when its method returns, so a closing Pass decides the
 * moment.
 */
namespace Scenes;

static class RoomScenes
{
    [Scene("clubs-room")]
    static void Room(Testgame game) => Lively(game).Pass(16);

    [Scene("clubs-room-seated")]
    static void Seated(Testgame game)
    {
        game.Microphone.Hertz = 300;
        game.EnterRoom("Poets' Garden").TapInClubs(Words.of("Seat {0}", 3));
        var ann = game.OtherEntersRoom();
        game.OtherSits(ann, 1);
        game.OtherWrites(ann, "Who plays a team game after this song? I need a partner who never leaves a pawn standing about");
        game.HoldRow<RoomtalkRow>();
        game.Tap("Reply");
        game.WriteInRoom("Me!");
        // The tags are part of what the other person writes, so the picture shows how the room
        // treats markup in a message.
        game.OtherWrites(ann, "<b>@Guest</b> good, <i>you</i> are in");
        game.ResidentGives("gift-rose", 12);
        game.HoldRow<RoomgiftRow>();
        game.Tap("Reply");
        game.WriteInRoom("Thank you!");
        // No "Reply" follows this time, so the scene ends on what holding the row brings up.
        game.SettleClubs().HoldRow<RoomtalkRow>();
        game.SettleClubs();
    }

    [Scene("clubs-room-not-sent")]
    static void NotSent(Testgame game)
    {
        game.EnterRoom().WriteInRoom("Is anybody there?");
        game.Pass(1);
        // The first message has had a second to go through; only "Hello?" is written into the
        // black hole.
        game.World.Wire.IsBlackHole = true;
        game.WriteInRoom("Hello?");
        // Plain time, since SettleClubs would wait until no request is open.
        game.Pass(9);
    }

    [Scene("clubs-room-own")]
    static void Own(Testgame game)
    {
        game.ResidentsLiveInRooms = true;
        game.EnterOwnClub().Pass(10);
    }

    [Scene("clubs-room-large-gift")]
    static void LargeGift(Testgame game)
    {
        Lively(game, "Night Beats").ResidentGives("gift-palace");
        // Settling takes at least 1.4 seconds, so the picture falls 2.2 seconds or more after the
        // gift.
        game.SettleClubs().Pass(.8);
    }

    [Scene("clubs-room-gifts")]
    static void Gifts(Testgame game) => Lively(game).TapInClubs("Gifts", "Roadster", "All");

    [Scene("clubs-room-receivers")]
    static void Receivers(Testgame game) => game.EnterRoom().TapInClubs("Gifts", "Receiver");

    [Scene("clubs-room-counts")]
    static void Counts(Testgame game) => game.EnterRoom("Poets' Garden").TapInClubs("Gifts", "How many");

    [Scene("clubs-room-too-poor")]
    static void TooPoor(Testgame game) => game.EnterRoom().TapInClubs("Gifts", "Palace", "Send");

    [Scene("clubs-room-online")]
    static void Online(Testgame game) => game.EnterRoom().TapInClubs("People online");

    [Scene("clubs-room-card")]
    static void Card(Testgame game)
    {
        // The first entry is taken by index, so the club needs at least one giver in the last 7
        // days.
        var giver = Lively(game).Clubs.Giving.BestOfLast(game.ServerRoom.Club, days: 7)[0].Account;
        // The giver's picture is resolved against the server's address, which gives the card an
        // absolute one.
        game.DoInClubs(() => Clubpanels.openProfileCard(new(giver.Id, giver.Name, new Uri(game.World.Address, giver.Picture).ToString())));
    }

    [Scene("clubs-room-join")]
    static void Join(Testgame game) => game.EnterRoom().TapInClubs("Follow", "Join");

    /// <summary>
    /// Each name is looked up after the tap before it has settled, so the second "Join" is the key
    /// that bears the name by then.
    /// </summary>
    [Scene("clubs-room-unjoin")]
    static void Unjoin(Testgame game) => game.EnterRoom().TapInClubs("Follow", "Join", "Join", "Joined");

    /// <summary>
    /// The second key's name holds the username, which is read only after the player has entered
    /// and sat down.
    /// </summary>
    [Scene("clubs-room-leave-seat")]
    static void LeaveSeat(Testgame game) =>
        game.EnterRoom().TapInClubs(Words.of("Seat {0}", 3)).TapInClubs(Words.of("Seat of {0}", game.Account.Username));

    [Scene("clubs-room-switch-seat")]
    static void SwitchSeat(Testgame game) => game.EnterRoom().TapInClubs(Words.of("Seat {0}", 3), Words.of("Seat {0}", 4));

    static Testgame Lively(Testgame game, string club = "Tea and Sixes")
    {
        game.ResidentsLiveInRooms = true;
        return game.EnterRoom(club);
    }
}
