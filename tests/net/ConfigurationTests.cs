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

    /// <summary>If the client signs in with this hash, the server sends the configuration again.</summary>
    const int NoCopy = -1;

    readonly ClientServerPair _pair = new();

    public void Dispose() => _pair.Dispose();

    static int Hash => BuiltContent.Game.ConfigurationHash;
    static string Copy => ConfigClientLogic.GetConfigPath();

    [Theory]
    [InlineData(17, Other, true, 17)]
    [InlineData(NoCopy, Other, true, NoCopy)]
    [InlineData(17, "{", false, NoCopy)]
    [InlineData(17, "", false, NoCopy)]
    [InlineData(17, null, false, NoCopy)]
    public void Only_a_valid_configuration_replaces_the_current_one_and_its_copy(
        int hash,
        string document,
        bool isValid,
        int hashAtNextSignIn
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

        bool hasRecipes = _pair.GetService<DynamicConfig>().CraftRecipes.Count > 0; // The new configuration has none.
        Assert.Equal(!isValid, hasRecipes);
        Assert.Equal(isValid ? Other : BuiltContent.Game.ConfigurationJson, File.ReadAllText(Copy));
        Assert.Equal(hashAtNextSignIn, ConfigClientLogic.GetClientHash());
    }

    [Theory]
    [InlineData("cut off")]
    [InlineData("changed")]
    [InlineData("deleted")]
    [InlineData("not understood")]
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
            case "not understood":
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
        Directory.CreateDirectory(Copy); // A folder in the place of the file.
        _pair.SignIn();
        Assert.NotEmpty(_pair.GetService<Player>().Houses.AllHouses);
        Assert.Equal(NoCopy, ConfigClientLogic.GetClientHash());
    }
}
