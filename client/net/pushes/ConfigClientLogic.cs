namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>
/// Loads the server configuration after each login. The device keeps a copy, so that the server only has to send what has changed.
/// </summary>
/// <remarks>
/// The copy counts only while its hash is noted in the preferences. The hash is taken away before the text is read and comes
/// back when it has proven readable: whatever goes wrong, the next login gets the text anew.
/// </remarks>
public sealed class ConfigClientLogic(DynamicConfig config, AsyncDeserialize deserialize, [Id("MetaSocket")] WebSocketClient client) : IClientLogic
{
    const int DEFAULT_VALUE = -1;
    const string LOCAL_CONFIG_NAME = "LocalConfig.json";

    public void Event(string jsonObject)
    {
        var pushed = Json.Read<ConfigJson>(jsonObject);
        bool isKept = IsClientHashCorrect(pushed.hash);
        string text = isKept ? LoadConfigFromPersistantData() : pushed.cache;
        SaveHash(DEFAULT_VALUE);
        deserialize.Convert<DynamicConfig>(text, parsed =>
        {
            config.UpdateConfig(parsed);
            foreach (string remark in parsed.Remarks) EngineConsole.Write(remark);
            if (isKept) SaveHash(pushed.hash);
            else SaveLocalConfig(pushed);
        });
        // A new configuration has all missions closed.
        client.SendMessage(nameof(RemoteEventName.missions_get), Json.Write(new SimpleStringDto()));
    }

    /// <summary>Whether the copy on this device is the server's present configuration.</summary>
    public static bool IsClientHashCorrect(int serverHash) =>
        serverHash != DEFAULT_VALUE && Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE) == serverHash;

    public static void SaveLocalConfig(ConfigJson received)
    {
        SaveHash(DEFAULT_VALUE);
        SafeFile.Write(GetConfigPath(), received.cache);
        SaveHash(received.hash);
    }

    public static string LoadConfigFromPersistantData() =>
        FileTools.ReadFile(GetConfigPath()) is { } bytes ? System.Text.Encoding.UTF8.GetString(bytes) : "";

    public static string GetConfigPath() => Path.Combine(Folders.Data, LOCAL_CONFIG_NAME);

    static void SaveHash(int hash)
    {
        Prefs.Set(PlayerPrefsConst.CONFIG_HASH_KEY, hash);
        Prefs.Flush();
    }
}
