namespace Game;

/// <summary>What the connection and the shell tell the features. A component listens through all restarts while it lives.</summary>
public static class Signals
{
    /// <summary>The server has accepted the token; true: it also said that the player sits at no board.</summary>
    public static readonly Signal<bool> authenticated = new();

    /// <summary>The own profile has come, in lobby or clubs. Wallet, times and possessions are taken; the popups run afterwards.</summary>
    public static readonly Signal<Payload> ownProfile = new();

    /// <summary>The server has confirmed an edit of the own profile, in any scene. It is taken in already.</summary>
    public static readonly Signal<Payload> profileChanged = new();

    /// <summary>The rules have come, in any scene. The popups run afterwards.</summary>
    public static readonly Signal<Payload> rules = new();

    /// <summary>The remote configuration has come, at a start of the lobby.</summary>
    public static readonly Signal<Payload> remoteConfig = new();

    /// <summary>The server's deployment information has come: versions, theme and notice.</summary>
    public static readonly Signal<Payload> deployment = new();

    /// <summary>
    /// Something was collected on a line that broke, and nobody knows whether the server has heard it. The profile is asked for; whoever
    /// hears of a reward by another message asks for that.
    /// </summary>
    public static readonly Signal claimsInDoubt = new();

    /// <summary>A message that the server had put over everything is gone.</summary>
    public static readonly Signal serverMessageClosed = new();

    /// <summary>Part of <c>clearEverything</c>: the player is on the way back to the lobby.</summary>
    public static readonly Signal everythingCleared = new();

    /// <summary>What was built for the player who was signed in is void: a new token has come, or they log out.</summary>
    public static readonly Signal identityForgotten = new();

    /// <summary>The server has deleted the account. What this computer keeps of the player goes too.</summary>
    public static readonly Signal accountDeleted = new();

    /// <summary>The player is between two things, and an interstitial may come: <see cref="Adstep.isOnScreen"/> tells at once.</summary>
    public static readonly Signal<(string adType, string place)> naturalPause = new();

    /// <summary>The question whether to leave the game or a board is about to open.</summary>
    public static readonly Signal<Question> leaveAsked = new();

    /// <summary>At a board, another player has come into this call or conference, and can be heard.</summary>
    public static readonly Signal<VoiceRoom> voiceConnected = new();

    /// <summary>A link was given to the program, or pasted. It is outside input.</summary>
    public static readonly Signal<string> linkOpened = new();

    /// <summary>The player wants to see somebody's profile page.</summary>
    public static readonly Signal<Person> profileWanted = new();

    /// <summary>The player wants to invite friends for the reward. The name of the key in the analytics comes along.</summary>
    public static readonly Signal<string> invitationWanted = new();

    /// <summary>The player has answered a friend's notice with a game: what they were looking at makes way.</summary>
    public static readonly Signal challengeChosen = new();

    /// <summary>The lobby shows another tab.</summary>
    public static readonly Signal<Tab> tabShown = new();
}
