namespace Server.Tests;

/// <summary>A fresh server for each test, which also fails when a handler has thrown behind its back.</summary>
public abstract class WorldTests : IDisposable
{
    protected ServerWorld World { get; } = new();

    public void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(World.Faults);
    }

    protected WebAnswer Get(string? address) => World.Server.Answer(new("GET", new(World.Address, address)));

    protected Payload GetJson(string? address) => Payload.Parse(Get(address).Body);

    protected WebAnswer Post(string path, string body) => World.Server.Answer(new("POST", new(World.Address, path), body));

    /// <param name="paths">Separated by blanks, each like <c>stats.level.name</c>.</param>
    protected static void AssertHas(Payload payload, string paths) => Assert.All(
        paths.Split(' '),
        path => Assert.True(path.Split('.').Aggregate(payload, (inner, key) => inner[key]).Exists, $"{path} is missing"));
}
