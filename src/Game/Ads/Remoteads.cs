namespace Game;

/// <summary>The offers that the remote configuration chooses. The usual values hold until its first copy has come.</summary>
public sealed record Remoteads(
    bool isisgamestartadsenabled = true,
    string gameTypeAdsVaritions = Remoteads.bothProps,
    string gameendAdsVariant = "",
    string rewardedIntEnabled = "")
{
    public const string bothProps = "twopropsonead";
    public const string eachProp = "twopropstwoad";
    public const string mystery = "mysteryprop";

    /// <summary>An offer comes between the Start key and the game.</summary>
    public bool hasStartOffer => isisgamestartadsenabled && gameTypeAdsVaritions is (bothProps or eachProp or mystery);

    public static Remoteads read(Payload remote) => new(
        remote["isgamestartadsenabled"].Flag ?? false,
        remote["gamestartadsvariations"].Text ?? "app_default",
        remote["gameendadvariant"].Text ?? "variantA",
        remote["rewardedInt"].Text ?? "no");
}
