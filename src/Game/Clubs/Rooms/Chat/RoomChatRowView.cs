/*
 * Turns a chat row into the control that shows it. The method of picks the builder by kind:
 * welcome and announcement share notice, a gift has its own, and text and both kinds of reply go
 * through talk, which adds the quote for the replies. Gift films start in play, which notes on the
 * row itself that they have run, so a control built again for the same row does not start the film
 * a second time.
 */
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Controls.Documents;

namespace Game;

/// <summary>Draws the six kinds of row. Whatever another player has written is shown as text.</summary>
static class RoomChatRowView
{
    const int longestQuote = 35;
    const double faceWidth = 38;
    const double giverWidth = 42;

    public static Control of(RoomChatRow row) => row.kind switch
    {
        RoomChatRowType.welcome => notice(row, "wave"),
        RoomChatRowType.announcement => notice(row, "notice"),
        RoomChatRowType.gift => gift(row, row.gift!),
        _ => talk(row),
    };

    static RoomnoticeRow notice(RoomChatRow row, string picture)
    {
        var made = new RoomnoticeRow();
        made.picture.Source = Art.Picture(picture);
        made.sender.Text = row.sender.name;
        made.words.Text = Words.closed(row.mSrtMsg);
        Chatlines.turnFor(made.words, row.mSrtMsg);
        return made;
    }

    static RoomgiftRow gift(RoomChatRow row, Roomgift given)
    {
        var made = new RoomgiftRow();
        made.face.Child = faceOf(row, giverWidth);
        made.sender.Text = row.sender.name;
        made.receiver.say("to {0}", given.shownReceiver);
        made.receiver.IsVisible = given.recieverName != "";
        made.count.Text = $"x{given.qunatity}";
        made.stageKey.onTap(made.stage.Play, clicks: false);
        play(made.stage, row);
        // This has to follow play, which sets the film that is measured here. With no film, or one
        // shorter than three seconds, the row keeps its usual size.
        made.fitTo(made.stage.Film);
        return made;
    }

    static RoomtalkRow talk(RoomChatRow row)
    {
        var made = new RoomtalkRow();
        made.face.Child = faceOf(row, faceWidth);
        made.sender.Text = row.sender.name;
        if (row.sender.id == connection.getuserId())
            made.sender.Foreground = Inks.Online;
        write(made.words, row.mSrtMsg);
        made.doubt.IsVisible = row.isInDoubt;
        if (row.kind != RoomChatRowType.text)
            showQuote(made, row);
        return made;
    }

    /// <summary>By keyboard only the face can be reached, so a screen reader says the message there.</summary>
    static Key faceOf(RoomChatRow row, double width)
    {
        var made = Clubpanels.faceKey(row.sender, width);
        made.Explain(() => row.spoken);
        return made;
    }

    static void write(TextBlock words, string line)
    {
        Chatlines.turnFor(words, RoomChatRow.plain(line));
        line = Words.closed(line);
        if (RoomChatRow.piecesOf(line) is not { Length: > 1 } pieces)
        {
            words.Text = line;
            return;
        }

        foreach (var (index, piece) in pieces.Index())
            words.Inlines!.Add(index % 2 == 0 ? new Run(piece) : new Run(piece) { Foreground = Inks.Mint });
    }

    static void showQuote(RoomtalkRow made, RoomChatRow row)
    {
        made.quoteKey.IsVisible = true;
        made.quoted.Text = row.senderOld;
        // The marks of a tagged name go before the quote is cut to its 35 characters, so the cut
        // can't fall inside a mark. The name for screen readers below uses the uncut quote.
        string quote = row.gift is { } given
            ? $"{Words.of("to {0}", given.shownReceiver)}  x{given.qunatity}"
            : RoomChatRow.plain(row.messageOld);
        made.quote.Text = Words.closed(TypedText.StartOf(quote, longestQuote, "...."));
        Chatlines.turnFor(made.quote, made.quote.Text);
        AutomationProperties.SetName(made.quoteKey, $"{row.senderOld}: {row.gift?.described ?? quote}");
        // With no index, or one whose row the list has since forgotten, jumpTo finds nothing and
        // the tap does nothing.
        made.quoteKey.onTap(() => RoomChatListView.instance.jumpTo(row.messageIndex));
        made.stage.IsVisible = row.gift is not null;
        if (row.gift is not null)
            play(made.stage, row);
    }

    static void play(FilmPlayer stage, RoomChatRow row)
    {
        stage.Film = GiftManager.instance.GetGiftController(row.gift!.giftId);
        if (!row.hasPlayed)
            stage.Play();
        row.hasPlayed = true;
    }
}
