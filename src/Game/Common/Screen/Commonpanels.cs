namespace Game;

/// <summary>The covers and questions that more than one screen shows.</summary>
public static class Commonpanels
{
    /// <summary>Without a picture it shows that something is being waited for.</summary>
    public static Cover cover(string english, string? picture = null)
    {
        var made = new Cover();
        if (picture is not null)
            made.Picture = Art.Picture(picture);
        made.say(english);
        return made;
    }

    /// <summary>Whoever opens it says what leaving would cost.</summary>
    public static Question leaveQuestion(Action stay, Action leave)
    {
        var question = new Question { Picture = Art.Picture("door"), YesTone = Tone.Rose };
        question.sayNo("Stay", stay);
        question.sayYes("Leave", leave);
        return question;
    }
}
