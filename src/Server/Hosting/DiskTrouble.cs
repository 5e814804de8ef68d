namespace Server;

/// <summary>What a player beside the server should hear of its file. The details are in the log.</summary>
public enum DiskTrouble
{
    CannotSave,
    AccountsWereBroken,
}
