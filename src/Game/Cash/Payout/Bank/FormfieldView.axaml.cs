/*
 * Turns one Dynamicform description into a labelled entry and gives back what the player entered
 * as text. A caller tests a description with canShow, builds the view through of, and later reads
 * value. The type "dropdown" selects the list, and the other shown types share one text input.
 */
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>One entry of the account form: a label with an example, and an input or a list.</summary>
public sealed partial class FormfieldView : UserControl
{
    const double textareaHeight = 110;

    public FormfieldView() => InitializeComponent();

    public Dynamicform description { get; private init; } = null!;

    /// <summary>
    /// Typed text is trimmed and a missing one counts as "", while the list gives the text of its
    /// option unchanged.
    /// </summary>
    public string value => isList ? list.chosenText : (input.Text ?? "").Trim();

    bool isList => description.type == "dropdown";

    public static bool canShow(Dynamicform description) =>
        description is { isEnabled: true, type: "text" or "email" or "number" or "textarea" or "dropdown" };

    public static FormfieldView of(Dynamicform description)
    {
        // The description must be there before anything else, since isList and both fill methods
        // depend on it. The label is set before fillInput, which reuses it as the input's
        // accessible name.
        var view = new FormfieldView { description = description };
        view.label.Text = Words.of(description.name);
        view.input.IsVisible = !view.isList;
        view.list.IsVisible = view.isList;
        if (view.isList)
            view.fillList();
        else
            view.fillInput();
        return view;
    }

    public void pointOut()
    {
        this.BringIntoView();
        this.Shake();
        input.Focus();
    }

    /// <summary>
    /// An id without an example gives null, which fillInput turns into an empty example line.
    /// </summary>
    static string? exampleOf(string id) => id switch
    {
        "accountNumber" => "12345678912345",
        "phoneNumber" => "0312xxxxxxx",
        "title" => Words.of("Layla Noor"),
        "email" => "layla@example.test",
        _ => null,
    };

    void fillList()
    {
        // Only the list with the id "bank" is marked as required and has a picture beside each
        // option.
        bool isBank = description.id == "bank";
        requiredMark.IsVisible = isBank;
        list.show(description.dropdownList.ConvertAll(option => (option, isBank ? (IImage?)Art.Picture("bank") : null)));
    }

    void fillInput()
    {
        bool isTextarea = description.type == "textarea";
        requiredMark.IsVisible = !isTextarea;
        example.Text = exampleOf(description.id) is { } text ? Words.of("e.g. {0}", text) : "";
        input.PlaceholderText = Words.of(description.paceholder);
        input.Text = description.value;
        input.MaxLength = PayoutFields.LongestEntry;
        AutomationProperties.SetName(input, label.Text);
        input.Explain(() => example.Text);
        // Account numbers, mail addresses and digits read from left to right even when the page
        // runs from right to left.
        if (description.type is "email" or "number" || description.id == "accountNumber")
            input.FlowDirection = FlowDirection.LeftToRight;
        if (!isTextarea)
            return;

        input.AcceptsReturn = true;
        input.TextWrapping = TextWrapping.Wrap;
        input.Height = textareaHeight;
    }
}
