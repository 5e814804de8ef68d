namespace Game;

public static class Refusal
{
    /// <summary>The sentence that came with a refusal, or else this one.</summary>
    public static string reasonOr(this Payload refusal, string otherwise) =>
        refusal["message"].Text is { Length: > 0 } message ? message : otherwise;
}
