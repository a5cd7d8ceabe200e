/*
 * Checks that the configuration in use, its copy on the device and the stored hash stay consistent
 * when the server pushes a new document or the copy is damaged. Signing in or starting the game
 * first creates a good copy, then a test pushes or damages something and compares all three. Craft
 * recipes reveal which configuration is in use, because the small test document has none.
 */
namespace Korvo.Tests.Net;

using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>How the server's configuration reaches the client, and its copy on the device.</summary>
public sealed class ConfigurationTests : IDisposable
{
    /// <summary>A valid configuration. Unlike the game's own, it has no recipes.</summary>
    const string WithoutRecipes = """{"Dialogs":[{"Id":"other"}]}""";

    /// <summary>If the client signs in with this hash, the server sends the configuration again.</summary>
    const int RequestAgain = -1;

    /// <summary>
    /// Not signed in yet, because one test has to prepare the device before the first sign-in.
    /// </summary>
    readonly ClientServerPair _pair = new();

    public void Dispose() => _pair.Dispose();

    static int Hash => BuiltContent.Game.ConfigurationHash;
    static string Copy => ConfigClientLogic.GetConfigPath();

    [Fact]
    public void The_configuration_is_saved_on_the_device_at_the_first_sign_in()
    {
        _pair.SignIn();
        Assert.Equal(BuiltContent.Game.ConfigurationJson, File.ReadAllText(Copy));
        Assert.Equal(Hash, ConfigClientLogic.GetClientHash());
    }

    [Fact]
    public void A_new_configuration_replaces_the_current_one_and_its_copy()
    {
        _pair.SignIn();
        Assert.NotEmpty(_pair.GetService<DynamicConfig>().CraftRecipes);

        // The hash is stored as the server sent it. 17 is not calculated from the document, yet it
        // is read back below.
        PushConfiguration(hash: 17, WithoutRecipes);
        Assert.Empty(_pair.GetService<DynamicConfig>().CraftRecipes);
        Assert.Equal(WithoutRecipes, File.ReadAllText(Copy));
        Assert.Equal(17, ConfigClientLogic.GetClientHash());
    }

    [Theory]
    [InlineData("{")]
    [InlineData("")]
    [InlineData(null)]
    public void An_invalid_configuration_is_ignored_and_requested_again_at_the_next_sign_in(string document)
    {
        _pair.SignIn();

        PushConfiguration(hash: 17, document);
        Assert.NotEmpty(_pair.GetService<DynamicConfig>().CraftRecipes);
        Assert.Equal(BuiltContent.Game.ConfigurationJson, File.ReadAllText(Copy));
        // The good copy stays in place, but its hash is given up, so the next sign-in fetches the
        // configuration again.
        Assert.Equal(RequestAgain, ConfigClientLogic.GetClientHash());
    }

    /// <summary>Without a hash, the client cannot know later whether its copy is still current.</summary>
    [Fact]
    public void A_configuration_without_a_hash_is_used_but_requested_again()
    {
        _pair.SignIn();

        const int noHash = -1;
        PushConfiguration(noHash, WithoutRecipes);
        Assert.Empty(_pair.GetService<DynamicConfig>().CraftRecipes);
        Assert.Equal(WithoutRecipes, File.ReadAllText(Copy));

        // At the next sign-in, the server sends the game's own configuration, which has recipes.
        Assert.Equal(RequestAgain, ConfigClientLogic.GetClientHash());
        // The copy and its hash outlast the restart, so the recipes can only return if the server
        // sends its configuration again.
        _pair.RestartClient().SignIn();
        Assert.NotEmpty(_pair.GetService<DynamicConfig>().CraftRecipes);
    }

    void PushConfiguration(int hash, string document)
    {
        // The document travels as a string inside this JSON, so even a broken or missing one
        // arrives in a readable message.
        string push = Json.Write(new ConfigJson { hash = hash, cache = document });
        _pair.Server.Connections[0].Send(new Encoder().Encode(Packet.Event("config", push)));
        _pair.Step(5);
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
                // This is valid JSON, so only a comparison with what was saved can reveal the
                // change.
                File.WriteAllText(Copy, WithoutRecipes);
                break;
            case "deleted":
                File.Delete(Copy);
                break;
            case "not understood":
                // Saved by the client's own method together with the right hash, so the damage
                // only shows when the document is read: a number stands where a list belongs.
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
        // Writing a file to this path now fails, so the client has to play from memory and must
        // not store a hash for a copy that does not exist.
        Directory.CreateDirectory(Copy); // A folder in the place of the file.
        _pair.SignIn();
        Assert.NotEmpty(_pair.GetService<Player>().Houses.AllHouses);
        Assert.Equal(RequestAgain, ConfigClientLogic.GetClientHash());
    }
}
