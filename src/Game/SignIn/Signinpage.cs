/*
 * Shows one page on which a player makes a new person, picks a known one or types a key, and turns
 * that into a Credential. logIn resets the page, opens it and waits until it closes; meanwhile
 * each request goes through ask, and openPerson leaves its result in opened before it closes the
 * panel. A new person isn't signed in at once: createPerson shows the key, and continueKey then
 * opens the account with it. isFacebook, set by logIn, steers the requests and the list.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>Where a phone would show the service's own login: the player says who they are, and the service gives a proof of it.</summary>
public sealed class Signinpage : Component
{
    const int tooManyTries = 429;

    readonly PanelAnimManager<SigninView> panel;
    readonly PanelAnimManager<Question> removalQuestion;
    bool isFacebook;
    Credential? opened;
    Knownperson? toRemove;
    Routine? request;

    public Signinpage()
    {
        // Dismissing this page has to stop a running request too, so it goes through cancel; the
        // question has none and may simply close.
        panel = new(this, Level.Question, build) { onDismiss = cancel };
        removalQuestion = new(this, Level.Question, buildRemovalQuestion) { closesOnDismiss = true };
    }

    SigninView view => panel.view;

    /// <summary>Null if the player has closed the page. What goes wrong is said on it, and can be tried again there.</summary>
    public async Task<Credential?> logIn(bool withFacebook)
    {
        isFacebook = withFacebook;
        opened = null;
        view.tray.Ribbon = isFacebook ? Tone.Blue : Tone.Night;
        view.nameField.Text = "";
        showNewKey("");
        showPeople();
        panel.open();
        view.nameField.openForWriting();
        await panel.showUntilClosed();
        view.keyField.Text = "";
        return opened;
    }

    /// <summary>
    /// A missing service is tested first. A 401 is told as a wrong key only if one was sent; after
    /// create it means that no sign-in is offered. An OK object that lacks a needed member ends in
    /// the last message.
    /// </summary>
    static void tellTrouble(WebAnswer answer, bool hasSentKey) => Genericbanner.banner.hideNotificationBanner(
        answer.Status switch
        {
            _ when Signinservice.isMissing(answer) => Signinservice.notOffered,
            Signinservice.unknownKey => hasSentKey ? "This key opens no account here." : Signinservice.notOffered,
            tooManyTries => "Too many tries. Please wait a little.",
            _ => "The sign-in service does not answer. Please try again.",
        },
        picture: "warning");

    void cancel()
    {
        // Stopped before closing, so that a late answer can't fill opened and logIn returns null.
        request?.Stop();
        panel.close();
    }

    /// <summary>
    /// One request at a time for the whole page: a tap on another key while one runs is dropped.
    /// </summary>
    void ask(Key key, Func<Task> steps)
    {
        if (request is { IsRunning: true })
            return;
        request = Run(() =>
        {
            key.IsBusy = true;
            // Registered before the steps begin, so an early return in them frees the key again as
            // well.
            Routine.AtEnd(() => key.IsBusy = false);
            return steps();
        });
    }

    async Task createPerson()
    {
        string name = view.nameField.Text?.Trim() ?? "";
        if (TypedText.FaultOfSocialName(name) is { } fault)
        {
            view.nameField.Error = Words.of(fault);
            return;
        }

        var answer = await Signinservice.create(isFacebook, name);
        if (!answer.IsOk || answer.Json["id"].Text is not { } id || answer.Json["key"].Text is not { } key)
        {
            tellTrouble(answer, hasSentKey: false);
            return;
        }

        // Stored before it is shown, since the service tells the key just this once and the player
        // may close the page now.
        Signinkeys.remember(new(isFacebook, id, name), key);
        showNewKey(key);
    }

    async Task openPerson(string key)
    {
        var answer = await Signinservice.open(isFacebook, key);
        opened = Signinservice.credentialIn(answer, isFacebook);
        if (opened is null)
        {
            tellTrouble(answer, hasSentKey: true);
            return;
        }

        // Also moves the person to the front of the list, under the name that the service gave.
        Signinkeys.remember(new(isFacebook, opened.id, opened.name), key);
        panel.close();
    }

    void showNewKey(string key)
    {
        view.keyText.Text = key;
        view.newKey.IsVisible = key != "";
        view.ways.IsVisible = key == "";
    }

    void showPeople()
    {
        view.people.Children.Clear();
        view.people.Children.AddRange(Signinkeys.people.Where(person => person.isFacebook == isFacebook).Select(rowOf));
        view.known.IsVisible = view.people.Children.Count > 0;
    }

    DockPanel rowOf(Knownperson person)
    {
        var enter = new Key { Classes = { "large" }, Tone = Tone.Blue, Icon = Art.Icon("user") };
        enter.HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Stretch;
        enter.Content = person.name;
        enter.sayName("Continue as {0}", person.name);
        enter.onTap(() => ask(enter, () => openPerson(Signinkeys.keyOf(person.id))));
        var remove = new Key { Classes = { "round" }, Icon = Art.Icon("trash"), [DockPanel.DockProperty] = Dock.Right };
        remove.say(ToolTip.TipProperty, () => Words.of("Remove {0}", person.name));
        remove.onTap(() =>
        {
            // The rows share one question, whose keys read toRemove only when tapped, so it is set
            // before the question opens.
            toRemove = person;
            removalQuestion.view.say("Remove {0} from this computer? Only the sign-in key opens that account again.", person.name);
            removalQuestion.open();
        });
        // The last child of a DockPanel fills what is left, so remove has to come before enter.
        return new() { HorizontalSpacing = 10, Children = { remove, enter } };
    }

    SigninView build()
    {
        var page = new SigninView();
        void create() => ask(page.createKey, createPerson);
        void open() => ask(page.openKey, () => openPerson(page.keyField.Text?.Trim() ?? ""));
        page.createKey.onTap(create);
        page.nameField.Submitted += (_, _) => Log.Guard(create);
        page.openKey.onTap(open);
        page.keyField.Submitted += (_, _) => Log.Guard(open);
        page.copyKey.onTap(() => Signinkeys.copy(page.keyText.Text ?? ""));
        page.continueKey.onTap(() => ask(page.continueKey, () => openPerson(page.keyText.Text ?? "")));
        return page;
    }

    Question buildRemovalQuestion()
    {
        var copy = new HyperlinkButton { HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center };
        copy.say("Copy key");
        // The key can still be taken along here, before forget deletes it from this computer.
        copy.onTap(() => Signinkeys.copy(Signinkeys.keyOf(toRemove!.id)));
        var question = new Question { Picture = Art.Picture("key"), YesTone = Tone.Rose, Content = copy };
        question.sayNo("Keep it", () => removalQuestion.close());
        question.sayYes("Remove", () =>
        {
            Signinkeys.forget(toRemove!.id);
            removalQuestion.close();
            showPeople();
        });
        return question;
    }
}
