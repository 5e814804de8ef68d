using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>The form for a payout account. Its banks exist only in the game, and all that is typed into it is made up.</summary>
static class PayoutForm
{
    /// <summary>It turns every withdrawal down, so that a player alone can see a refusal.</summary>
    public const string RefusingBank = "Grumpy Bank (always refuses)";

    public static readonly string[] Banks = ["Terrace Bank", "Lantern Savings", RefusingBank];

    static readonly Entry[] Entries =
    [
        new("title", "text", "Account title", "A made-up name"),
        new("accountNumber", "text", "Account number", "A made-up number"),
        new("bank", "dropdown", "Bank", ""),
        new("email", "email", "Email", "A made-up address"),
    ];

    public static JsonArray Describe() => Json.List(Entries, entry => new JsonObject
    {
        ["id"] = entry.Id,
        ["type"] = entry.Type,
        ["name"] = entry.Name,
        ["placeHolder"] = entry.Placeholder,
        ["default"] = entry.Id == "bank" ? Json.List(Banks) : null,
        ["isEnable"] = true,
    });

    /// <summary>Whatever the client has checked is checked again.</summary>
    public static bool IsFilledIn(Payload form) =>
        Banks.Contains(form["bank"].OnlyText)
        && Entries.All(entry => PayoutFields.FaultOf(entry.Type, entry.Id, form[entry.Id].OnlyText ?? "") is null);

    sealed record Entry(string Id, string Type, string Name, string Placeholder);
}
