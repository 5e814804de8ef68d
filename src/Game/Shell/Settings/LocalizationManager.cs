/*
 * Lets the player pick English or Arabic in a panel and applies the choice on confirmation. Each
 * scene gets a new instance through create, which has to run before the settings view is built,
 * since that view's language key is tied to the current instance. OnShowLanguages marks the
 * language in use, and OnConfirmLanguageChange compares the mark with it.
 */
namespace Game;

/// <summary>The panel in which the player chooses the language. Nothing changes until the choice is confirmed.</summary>
public sealed class LocalizationManager : Component
{
    public static LocalizationManager localizationManager { get; private set; } = null!;

    readonly PanelAnimManager<LanguageView> languageSelectPanel;

    public LocalizationManager() => languageSelectPanel = new(this, Level.Question, build) { onDismiss = OnCloseLanguageSelect };

    internal static void create() => localizationManager = GameLoop.Add(new LocalizationManager());

    public void OnShowLanguages()
    {
        var view = languageSelectPanel.view;
        // Set at each opening, so a choice that was dismissed without confirming doesn't linger.
        view.english.IsChecked = Words.language == Language.english;
        view.arabic.IsChecked = Words.language == Language.arabic;
        languageSelectPanel.open();
    }

    protected override void Update(float seconds) => Words.followDay();

    LanguageView build()
    {
        var view = new LanguageView();
        view.confirmKey.onTap(OnConfirmLanguageChange);
        return view;
    }

    void OnConfirmLanguageChange()
    {
        OnCloseLanguageSelect();
        // Whatever isn't marked as Arabic counts as English. Confirming the language in use stores
        // and reports nothing.
        var chosen = languageSelectPanel.view.arabic.IsChecked == true ? Language.arabic : Language.english;
        if (chosen != Words.language)
        {
            Device.Preferences.SetInt(Words.preference, (int)chosen);
            Words.showIn(chosen);
            connection.CallFireBase(chosen == Language.arabic ? "laungage_arabic_selected" : "language_English_selected");
        }
    }

    void OnCloseLanguageSelect() => languageSelectPanel.close();
}
