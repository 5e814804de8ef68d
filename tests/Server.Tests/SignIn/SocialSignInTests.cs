/*
 * Checks how a person known to an outside service ("FB" or "apple") gets linked to an account, and
 * what may open that account afterwards. ServicePerson plays the person: SignIn goes through a
 * device, NewProof gives a proof for the handshake, and Key is what /signin/open accepts. The
 * tests go in by the token request, by /signin/open and by Main.Admits, then compare account ids,
 * since the same id means the same account was opened. Two device names, Phone and Laptop, tell a
 * guest's own machine from another.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

public sealed class SocialSignInTests : WorldTests
{
    const string Phone = "the-first-phone-0123";
    const string Laptop = "the-other-laptop-0123";


    [Theory]
    [InlineData("FB")]
    [InlineData("apple")]
    public void The_first_sign_in_takes_the_guest_along_and_from_then_on_only_the_key_opens_the_account(string kind)
    {
        var guest = World.Join(Phone);
        World.Set(guest.Account, Reward.Xp(7));
        var person = new ServicePerson(World, "ليلى", kind);

        Assert.Equal(guest.Id, person.SignIn(Phone)["id"].Text);
        // From here on the link has to come from what was stored. The laptop then opens the
        // guest's account through the person, while the phone by itself, which used to open it,
        // gets a new one.
        World.Restart();

        Assert.Equal(guest.Id, person.SignIn(Laptop)["id"].Text);
        Assert.Equal((7, "ليلى"), (guest.Account.Xp, guest.Account.Name));
        Assert.NotEqual(guest.Id, World.Join(Phone).Id);
        guest.Connect();
        guest.Emit("loadLobby", """{"fields":"id"}""");
        Assert.Equal(person.Id, guest.Last("profileSent")[kind]["id"].Text);
    }

    /// <summary>
    /// The person already owns an account made on the laptop. Signing in on the phone must open
    /// that one and leave the phone's guest alone: its identity stays null, its device still opens
    /// it, and no coins move between the two.
    /// </summary>
    [Fact]
    public void A_guest_who_opens_an_older_account_stays_behind_untouched()
    {
        var person = new ServicePerson(World, "Layla");
        string? older = person.SignIn(Laptop)["id"].Text;
        var guest = World.Join(Phone);

        Assert.Equal(older, person.SignIn(Phone)["id"].Text);

        Assert.Null(guest.Account.Identity);
        Assert.Equal(guest.Id, World.Join(Phone).Id);
        Assert.Equal(guest.Account.Coins, World.Server.Accounts.Find(older!)!.Coins);
    }

    [Fact]
    public void Linking_pays_a_device_once_and_its_later_guests_are_nobodys_referral()
    {
        var first = World.Join(Phone);
        long start = first.Account.Coins;
        long gems = first.Account.Diamonds;
        var layla = new ServicePerson(World, "Layla");

        Assert.True(layla.SignIn(Phone).Has("rewards"));
        Assert.False(layla.SignIn(Phone).Has("rewards"));
        Assert.False(layla.SignIn(Laptop).Has("rewards"));
        Assert.Equal(2 * start, first.Account.Coins);

        World.Restart();
        // The first account is linked now, so the phone opens a new guest, who names that first
        // account as referrer. Neither the referral nor another linking on this device may pay,
        // which is why both later accounts must end with the starting amounts.
        var second = World.Join(Phone, referralId: first.Id);
        Assert.False(new ServicePerson(World, "Again").SignIn(Phone).Has("rewards"));
        var third = World.Join(Phone);
        // This guest is linked through the handshake instead of the token request, so both ways
        // are held to one payment for each device.
        Assert.True(World.Server.Main.Admits(third.Account, new($"ws://game/?fbToken={new ServicePerson(World, "More").NewProof()}")));

        Assert.All([second.Account, third.Account], account =>
        {
            Assert.NotNull(account.Identity);
            Assert.Equal((start, gems), (account.Coins, account.Diamonds));
        });
    }

    [Fact]
    public void The_sign_up_gift_and_the_one_for_linking_can_each_be_doubled_once()
    {
        var guest = World.Join(Phone);
        long gift = guest.Account.Coins;
        guest.Emit("sendDoubleSignupReward", "{}");
        guest.Emit("sendDoubleSignupReward", "{}");
        Assert.Equal(2 * gift, guest.Account.Coins);

        // Linking adds a third gift and the first doubling after it a fourth. The second request
        // of each pair must add nothing, or the sums would be higher.
        new ServicePerson(World, "Layla").SignIn(Phone);
        guest.Emit("sendDoubleSignupReward", "{}");
        guest.Emit("sendDoubleSignupReward", "{}");

        Assert.Equal(4 * gift, guest.Account.Coins);
    }

    [Fact]
    public void Nothing_that_others_can_know_opens_an_account()
    {
        var victim = new ServicePerson(World, "Layla");
        string? account = victim.SignIn(Phone)["id"].Text;
        string stale = victim.NewProof();
        // Eleven minutes make the proof too old, so it takes its place among the guesses.
        World.Pass(11 * 60);

        foreach (string guess in new[] { victim.Id, "Layla", account!, stale, "", "' OR 1=1 --" })
        {
            // Device, id and name are in order here; the proof alone is wrong. The same guess is
            // then tried as a key and as a bearer token.
            var request = new JsonObject { ["deviceId"] = Laptop, ["fbId"] = victim.Id, ["fbName"] = "Layla", ["fbToken"] = guess };
            var answer = Post("/users/createToken", Uri.EscapeDataString(request.ToJsonString()));
            Assert.NotEqual(account, Payload.Parse(answer.Body)["id"].Text);
            Assert.Equal(401, Post("/signin/open", new JsonObject { ["kind"] = "FB", ["key"] = guess }.ToJsonString()).Status);
            Assert.Equal(401, World.Server.Answer(new("GET", new(World.Address, "/signin/me"), "", "Bearer " + guess)).Status);
        }

        Assert.NotEqual(account, new ServicePerson(World, "Layla").SignIn(Laptop)["id"].Text);
        Assert.Equal(401, Post("/signin/open", $$"""{"kind":"apple","key":"{{victim.Key}}"}""").Status);
        // Case, hyphens and a leading space in a key make no difference, but the kind does: the
        // same key was just refused for apple.
        Assert.Equal(200, Post("/signin/open", $$"""{"kind":"FB","key":" {{victim.Key.ToLowerInvariant().Replace('-', ' ')}}"}""").Status);
        var stored = World.Server.Database.Query("SELECT key_hash FROM identities", row => row.GetString(0));
        Assert.DoesNotContain(victim.Key[..10], string.Concat(stored));
    }

    [Fact]
    public void Keys_cannot_be_tried_without_end_and_who_shares_the_address_gets_in_all_the_same()
    {
        var (one, other) = (new ServicePerson(World, "One"), new ServicePerson(World, "Other"));
        // Distinct keeps the order of first appearance, so [401, 429] means that wrong keys are
        // refused until the limit sets in.
        int[] Try(string key, int times) =>
            [.. Enumerable.Repeat(CallWith(key), times).Select(call => World.Server.Answer(call).Status).Distinct()];

        Assert.Equal([401, 429], Try("A", times: 40));
        // These calls share their address with the forty wrong ones and still get in at first, so
        // the limit cannot rest on the address alone. Repeating one right key reaches it too, yet
        // leaves the other key unharmed.
        Assert.Equal([200, 429], Try(one.Key, times: 40));
        Assert.Equal([200], Try(other.Key, times: 1));

        WebCall CallWith(string key) => new(
            "POST", new Uri(World.Address, "/signin/open").CalledBy("203.0.113.9"), $$"""{"kind":"FB","key":"{{key}}"}""");
    }

    [Fact]
    public void A_proof_in_the_handshake_links_a_guest_and_never_lets_a_token_pass_for_another_account()
    {
        var person = new ServicePerson(World, "Layla");
        var guest = World.Join(Phone);
        var other = World.Join(Laptop);

        Assert.True(World.Server.Main.Admits(guest.Account, new($"ws://game/?fbToken={person.NewProof()}")));
        // The proof is genuine, but its person now belongs to the guest, so it contradicts the
        // token and the handshake fails. A false proof, as in the next call, is passed over: the
        // token's own account is admitted and stays unlinked.
        Assert.False(World.Server.Main.Admits(other.Account, new($"ws://game/?fbToken={person.NewProof()}")));
        Assert.True(World.Server.Main.Admits(other.Account, new($"ws://game/?fbId={person.Id}&fbToken=guess")));

        Assert.Equal(person.Id, guest.Account.Identity?.Id);
        Assert.Null(other.Account.Identity);
    }

    [Fact]
    public void Those_who_came_the_Facebook_way_are_friends_of_each_other_and_of_some_residents()
    {
        var one = World.Join(Phone);
        var other = World.Join(Laptop);
        new ServicePerson(World, "One").SignIn(Phone);
        new ServicePerson(World, "Other").SignIn(Laptop);
        new ServicePerson(World, "Apart", "apple").SignIn("a-third-device-0123");

        one.Emit("sendProfile", """{"id":"","fields":"friends"}""");

        var friends = one.Last("profileSent")["friends"]["FB"].Items;
        // With the residents taken out, exactly the other Facebook person must remain: neither the
        // player nor the one who came by apple.
        Assert.Equal([other.Id], friends.Select(friend => friend["_id"].Text).Where(id => !World.Server.Accounts.Find(id!)!.IsResident));
        // One of these is a person, so more than three means at least three residents.
        Assert.True(friends.Count > 3);
        Assert.All(friends, friend => Assert.Equal(200, Get(friend["FB"].NeedText("dpUrl")).Status));
    }
}
