namespace Game;

/// <summary>What a signed-in player needs of the service later on: a new proof if the token is rejected, and the own picture.</summary>
public sealed class Rememberedlogin : Component
{
    Routine? restoringPicture;

    protected override void Created()
    {
        connection.needsProof = () => Signinkeys.people.Exists(person => person.id == connection.socialId);
        connection.renewCredential = renewCredential;
        Signals.ownProfile.Listen(this, _ =>
        {
            if (connection.fbLogin && Faces.textPicture(state.userImageURLTxt) is null)
                restoringPicture ??= Run(uploadImageToServerAfterConvertingTxt);
        });
    }

    static async Task<Credential?> renewCredential()
    {
        bool isFacebook = connection.fbLogin;
        var answer = await Signinservice.open(isFacebook, Signinkeys.keyOf(connection.socialId));
        bool isMissing = Signinservice.isMissing(answer);
        if (isMissing || answer.Status == Signinservice.unknownKey)
        {
            Main.resetGame();
            Genericbanner.banner.hideNotificationBanner(isMissing ? Signinservice.notOffered : "Please sign in again.", picture: "key");
        }

        return Signinservice.credentialIn(answer, isFacebook);
    }

    /// <summary>Only a picture that has come and decodes is uploaded.</summary>
    static async Task uploadImageToServerAfterConvertingTxt()
    {
        string? text = await Picturetext.of(state.socialAccount?.dpUrl ?? "", Facebookmanager.widestPicture);
        if (text is null && await hitFacebookAPIForPicture() is { } newAddress)
            text = await Picturetext.of(newAddress, Facebookmanager.widestPicture);

        // A picture that the player has chosen meanwhile is neither replaced nor taken out of the queue.
        if (text is not null && Faces.textPicture(state.userImageURLTxt) is null && !state.ownPicture.isUploading)
            new uploadImage(text, "facebook", displayMessage: false).sendAsOwn();
    }

    static async Task<string?> hitFacebookAPIForPicture()
    {
        var answer = await Signinservice.open(isFacebook: true, Signinkeys.keyOf(connection.socialId));
        if (Signinservice.credentialIn(answer, isFacebook: true) is not { } person)
            return null;
        connection.CallFireBase("fb_api_hit");
        return Signinservice.pictureIn(await Signinservice.graph("me?fields=picture.type(small).redirect(false)", person.proof));
    }
}
