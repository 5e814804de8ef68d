namespace Server.Tests;

public sealed class SignInTests : IDisposable
{
    readonly ServerWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_device_finds_its_account_and_its_coins_again_after_a_restart()
    {
        var player = _world.Join("phone");
        player.Account.Coins -= 500;
        _world.Server.Accounts.Save(player.Account);
        _world.Pass(60);
        Assert.True(player.IsSignedIn);

        _world.Restart();
        player.Connect();
        player.Emit("loadLobby");

        Assert.Equal(24_500, player.Last("profileSent")["assets"]["coins"].Long);
        Assert.Equal(player.Id, _world.Join("phone").Id);
        Assert.NotEqual(player.Id, _world.Join("tablet").Id);
    }
}
