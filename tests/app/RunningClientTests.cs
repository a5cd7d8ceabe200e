/*
 * Runs a whole client with its server and disturbs it by changes of the language, damaged or
 * locked files, and a second device. The game has already started when a test begins, because the
 * field _pair starts it. Tests act through services, files or keys, let frames pass, and then read
 * the screen or the services. Values to compare are read before a restart, and services are looked
 * up again after it.
 */
namespace Korvo.Tests.App;

using Korvo.App;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Tests.Server;

/// <summary>Events that affect the whole client, and what the player sees of them.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class RunningClientTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().StartGame();

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void All_texts_change_with_the_language_while_the_game_runs()
    {
        _pair.Step(50);
        // The standard for the last step, which must restore these texts in the same order.
        string[] english = Screen.Texts;
        Assert.Contains("Town hall", english);

        // Each check looks for letters that the languages before would leave behind: Latin ones in
        // Russian, Cyrillic ones in German, and both in Korean.
        SetLanguage(DeviceLanguage.Russian);
        Assert.Contains("Ратуша", Screen.Texts);
        Assert.DoesNotContain(Screen.Texts, text => text.Any(char.IsAsciiLetter));

        SetLanguage(DeviceLanguage.German);
        Assert.Contains("Rathaus", Screen.Texts);
        Assert.DoesNotContain(Screen.Texts, text => text.Any(letter => letter is >= 'А' and <= 'я'));

        SetLanguage(DeviceLanguage.Korean);
        Assert.DoesNotContain(
            Screen.Texts,
            text => text.Any(letter => char.IsAsciiLetter(letter) || letter is >= 'А' and <= 'я')
        );

        SetLanguage(DeviceLanguage.English);
        Assert.Equal(english, Screen.Texts);

        void SetLanguage(DeviceLanguage language)
        {
            // The setting holds the index of a language, so the enum value must be converted
            // first.
            _pair
                .GetService<ClientSettingsController>()
                .ChangeSetting(ClientSettingType.Language, Localization.GetIndexByLanguage(language));
            _pair.Step(50);
        }
    }

    [Fact]
    public void Damaged_files_are_replaced_at_startup()
    {
        string device = _pair.GetService<LoginData>().DeviceId;
        int recipes = _pair.GetService<DynamicConfig>().CraftRecipes.Count;
        foreach (string pack in Directory.GetFiles(Folders.Data, "*.bundle", SearchOption.AllDirectories))
        {
            byte[] bytes = File.ReadAllBytes(pack);
            File.Delete(pack); // A link to a file that all tests share.
            // Writing without deleting first would damage the shared file through the link. A pack
            // must have at least 1000 bytes, or the range throws.
            File.WriteAllBytes(pack, bytes[..1000]);
        }
        File.WriteAllText(ConfigClientLogic.GetConfigPath(), "{}");
        File.WriteAllText(_pair.GetService<LoginData>().FilePath, "{");

        _pair.ExpectsFaults = true;
        _pair.RestartClient().StartGame();
        Assert.Equal(device, _pair.GetService<LoginData>().DeviceId); // From the backup copy of the file.
        Assert.Equal(recipes, _pair.GetService<DynamicConfig>().CraftRecipes.Count);
        Assert.Contains("Town hall", Screen.Texts);
    }

    [Fact]
    public void A_guest_keeps_his_town_if_his_login_data_cannot_be_opened_at_a_start()
    {
        int town = _pair.GetService<Player>().ID;
        string login = _pair.GetService<LoginData>().FilePath;
        _pair.ExpectsFaults = true;
        // FileShare.None keeps the client from opening the login file or its backup copy. The
        // whole start takes place before the two streams are closed.
        using (new FileStream(login, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        using (new FileStream(login + ".old", FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            _pair.RestartClient().StartGame();

        TokenHelper.DeleteToken(); // As if it had expired, so the device id decides.
        _pair.RestartClient().StartGame();
        // If the start without login data had replaced the saved device id, this sign-in would
        // lead to another town.
        Assert.Equal(town, _pair.GetService<Player>().ID);
    }

    [Fact]
    public void The_player_can_return_after_another_device_took_over_the_account()
    {
        // The same device id makes this client sign in to the same account.
        var other = new TestClient(_pair.Server, _pair.GetService<LoginData>().DeviceId);
        Assert.Equal("ok", other.SignIn());
        _pair.Step(50);
        Assert.Contains("message.disconnect_by_device".Translate(), Screen.Texts);

        PlayerInput.PressKey(Key.Escape); // Closes the message, which signs in again.
        _pair.WaitUntil(() => _pair.GetService<WebSocketClient>("MetaSocket").IsConnected, "the reconnect").Step(100);
        // The account has one connection at a time, so the return of the first client closes that
        // of the second.
        other.WaitForClose();
        Assert.Contains("Town hall", Screen.Texts);
    }
}
