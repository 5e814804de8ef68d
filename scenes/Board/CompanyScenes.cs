/*
 * Shows what players at one board send each other: bubbles, chat, emojis and gifts. Most scenes
 * seat four players through Sit, then mix the player's own doings (Say, Tap) with what arrives
 * from other seats (Hear). Play serves the four effect scenes, which differ in the first gift and
 * in how long after landing they stop.
 */
using Server;

namespace Scenes;

static class CompanyScenes
{
    [Scene("company-bubbles")]
    static void Bubbles(Testgame game)
    {
        Sit(game).Say("Revenge tonight? I bring the tea, you bring the luck, as always.");
        game.Hear(2, "Yalla, roll a six! 😄");
        game.Hear(1, "message2");
        game.Hear(1, Emoji.Cool);
        game.Hear(3, Emoji.Laughing);
        // The key is found by its place, as the last one among the seat keys, so a key added
        // behind it would be clicked instead.
        game.Click(game.Find<BoardView>().seatKeys.Children.OfType<Kit.Key>().Last());
        game.Pass(.6);
    }

    [Scene("company-chat")]
    static void Chat(Testgame game)
    {
        Sit(game).Hear(1, "message1");
        game.Hear(2, "السلام عليكم، من يريد شايًا؟");
        game.Say("Good game last night! I still can't believe that third six.");
        // The tags are part of the text, to show what the chat makes of markup in a message.
        game.Hear(3, "<b>Me</b> neither 😄");
        game.Pass(.3);
        game.TapEach("Chat");
    }

    [Scene("company-chat-empty")]
    static void EmptyChat(Testgame game)
    {
        game.GoHome().SitDown(seat: 2);
        Device.Preferences.SetInt("chat", 1);
        game.TapEach("Chat");
    }

    [Scene("company-emojis")]
    static void Emojis(Testgame game) => Sit(game).TapEach("Emojis");

    [Scene("company-emojis-waiting")]
    static void EmojisWaiting(Testgame game)
    {
        Sit(game);
        // Five emojis go out one after another with no pause between, and the tap after the loop
        // opens the choice again while they are still recent.
        for (int sent = 0; sent < 5; sent++)
        {
            game.Tap("Emojis");
            game.Tap("Cool");
        }

        game.TapEach("Emojis");
    }

    [Scene("company-gifts")]
    static void Gifts(Testgame game) => Sit(game).TapEach("Gifts");

    [Scene("company-gifts-poor")]
    static void TooPoor(Testgame game)
    {
        game.GoHome().SitDown();
        Wallet.diamonds = 1;
        game.TapEach("Gifts", "Donkey");
    }

    [Scene("company-gifts-flying")]
    static void Flying(Testgame game)
    {
        Sit(game).Hear(1, 3, Gift.Slipper);
        game.Hear(3, 2, Gift.Donkey);
        game.Hear(2, 1, Gift.Rose);
        game.Pass(.8);
    }

    [Scene("company-effects-gentle-early")]
    static void GentleEarly(Testgame game) => Play(game, Gift.Rose, .7);

    [Scene("company-effects-gentle-late")]
    static void GentleLate(Testgame game) => Play(game, Gift.Rose, 5.4);

    [Scene("company-effects-rough-early")]
    static void RoughEarly(Testgame game) => Play(game, Gift.Tomato, .35);

    [Scene("company-effects-rough-late")]
    static void RoughLate(Testgame game) => Play(game, Gift.Tomato, 2.5);

    static Testgame Sit(Testgame game) => game.GoHome().SitDown(players: 4);

    /// <summary>Four gifts, one at each seat, thrown crosswise so that they arrive together.</summary>
    static void Play(Testgame game, Gift first, double seconds)
    {
        Sit(game);
        // Gift numbers run on from the first, so seat 0 gets Rose itself and seat 3 the gift three
        // places later. A new order of the Gift values changes these scenes.
        for (int seat = 0; seat < Rules.Seats.Count; seat++)
            Uicontroller.uicontroller!.instantiateAndsendGift(Rules.Seats.Partner(seat), seat, (int)first + seat);
        // All holds for an empty list too, so the gifts must be thrown before this wait.
        game.PassUntil(() => game.Gifts.All(gift => gift.hasArrived));
        game.Pass(seconds);
    }
}
