/*
 * Fetches the residents' pictures over the server and checks that they differ and can be loaded.
 */
namespace Server.Tests;

public sealed class ResidentTests : WorldTests
{
    [Fact]
    public void No_two_regulars_have_the_same_face()
    {
        // The bytes are compared and not the addresses, so one image under two addresses would
        // fail too.
        var faces = World.Server.Residents.All.Select(resident => Get(resident.Picture));

        Assert.Distinct(faces.Select(face => Convert.ToBase64String(face.Body)));
    }

    [Fact]
    public void The_whole_town_wears_hundreds_of_faces_and_each_can_be_fetched()
    {
        var faces = Enumerable.Range(0, Residents.Count).Select(number => World.Server.Accounts.Find(Residents.IdOf(number))!.Picture).Distinct();

        Assert.All(faces, face => Assert.Equal(200, Get(face).Status));
        Assert.InRange(faces.Count(), 300, Residents.Count);
    }
}
