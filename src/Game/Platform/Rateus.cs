using Avalonia.Controls;

namespace Game;

/// <summary>Asks a winner for a verdict. Like a store, it never asks twice in a month, nor after an answer.</summary>
public sealed class Rateus
{
    const string askedKey = "reviewAskedAt";
    const string verdictKey = "reviewVerdict";
    const double secondsBetweenQuestions = 30 * 24 * 60 * 60;

    public static Rateus rateusmanager { get; } = new();

    /// <param name="place">An empty part of the page, which makes room for the card.</param>
    public void RequestReview(Control place)
    {
        // The card would lie over the share sheet. Another win will come.
        if (SocialSharing.isSharingOpened)
            return;
        if (Device.Preferences.Has(verdictKey) || !Storedmoment.isDueAgain(askedKey, secondsBetweenQuestions))
            return;
        Deviceprompt.ask("star", "Do you enjoy Zozi Nuzo?", "Not really", "I love it", takeVerdict, place: place);
    }

    static void takeVerdict(bool likesIt)
    {
        Device.Preferences.SetInt(verdictKey, likesIt ? 1 : 0);
        Genericbanner.banner.hideNotificationBanner("Thank you for telling us!", picture: "heart");
    }
}
