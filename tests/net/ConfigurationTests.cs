namespace Korvo.Tests.Net;

using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>How the server's configuration reaches the client, and its copy on the device.</summary>
public sealed class ConfigurationTests : IDisposable
{
    /// <summary>Unlike the built one, it has no recipes.</summary>
    const string Other = """{"Dialogs":[{"Id":"other"}]}""";

    readonly ClientServerPair _pair = new();

    public void Dispose() => _pair.Dispose();

    static int Hash => BuiltContent.Game.ConfigurationHash;
    static string Copy => ConfigClientLogic.GetConfigPath();

    [Theory]
    [InlineData(17, Other, true, 17)]
    [InlineData(-1, Other, true, -1)] // -1 also means that there is no copy, so the server sends it again.
    // After an invalid one, the hash is -1, so that the server sends the configuration again.
    [InlineData(17, "{", false, -1)]
    [InlineData(17, "", false, -1)]
    [InlineData(17, null, false, -1)]
    public void Only_a_valid_configuration_replaces_the_current_one_and_its_copy(
        int hash,
        string document,
        bool isTaken,
        int hashAtNextLogin
    )
    {
        _pair.SignIn();
        Assert.Equal(Hash, ConfigClientLogic.GetClientHash());
        Assert.Equal(BuiltContent.Game.ConfigurationJson, File.ReadAllText(Copy));

        _pair
            .Server.Connections[0]
            .Send(
                new Encoder().Encode(
                    Packet.Event("config", Json.Write(new ConfigJson { hash = hash, cache = document }))
                )
            );
        _pair.Step(5);
        Assert.Equal(isTaken, _pair.GetService<DynamicConfig>().CraftRecipes.Count == 0);
        Assert.Equal(hashAtNextLogin, ConfigClientLogic.GetClientHash());
        Assert.Equal(isTaken ? Other : BuiltContent.Game.ConfigurationJson, File.ReadAllText(Copy));
    }

    [Theory]
    [InlineData("cut off")]
    [InlineData("changed")]
    [InlineData("deleted")]
    [InlineData("whole, but not understood")]
    public void A_damaged_configuration_copy_is_replaced_at_startup(string damage)
    {
        _pair.StartGame();
        string text = File.ReadAllText(Copy);
        switch (damage)
        {
            case "cut off":
                File.WriteAllText(Copy, text[..1000]);
                break;
            case "changed":
                File.WriteAllText(Copy, Other);
                break;
            case "deleted":
                File.Delete(Copy);
                break;
            default:
                ConfigClientLogic.SaveLocalConfig(new() { hash = Hash, cache = """{"Dialogs":7}""" });
                break;
        }

        _pair.RestartClient().StartGame();
        Assert.NotEmpty(_pair.GetService<Player>().Houses.AllHouses);
        Assert.Equal(Hash, ConfigClientLogic.GetClientHash());
        Assert.Equal(text, File.ReadAllText(Copy));
    }

    [Fact]
    public void The_game_works_even_if_the_configuration_copy_cannot_be_saved()
    {
        const int noCopy = -1;
        Directory.CreateDirectory(Copy); // A folder in the place of the file.
        _pair.SignIn();
        Assert.NotEmpty(_pair.GetService<Player>().Houses.AllHouses);
        Assert.Equal(noCopy, ConfigClientLogic.GetClientHash());
    }
}
