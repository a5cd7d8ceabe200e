namespace Korvo.Net;

using System.Security.Cryptography;
using System.Text;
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
    /// <summary>The preference that tells what the copy's bytes must be.</summary>
    const string CHECKSUM_KEY = "ConfigChecksum";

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

    /// <summary>What a login has to report: the hash of the copy on this device, or -1 when there is none or it is damaged, so that the server sends the text.</summary>
    public static int GetClientHash()
    {
        if (!File.Exists(GetConfigPath()) || ChecksumOf(FileTools.ReadFile(GetConfigPath())) != Prefs.GetString(CHECKSUM_KEY)) SaveHash(DEFAULT_VALUE);
        return Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE);
    }

    /// <summary>Whether the copy on this device is the server's present configuration.</summary>
    public static bool IsClientHashCorrect(int serverHash) =>
        serverHash != DEFAULT_VALUE && Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE) == serverHash;

    public static void SaveLocalConfig(ConfigJson received)
    {
        SaveHash(DEFAULT_VALUE);
        byte[] text = Encoding.UTF8.GetBytes(received.cache);
        SafeFile.Write(GetConfigPath(), text);
        Prefs.Set(CHECKSUM_KEY, ChecksumOf(text));
        SaveHash(received.hash);
    }

    public static string LoadConfigFromPersistantData() =>
        FileTools.ReadFile(GetConfigPath()) is { } bytes ? Encoding.UTF8.GetString(bytes) : "";

    public static string GetConfigPath() => Path.Combine(Folders.Data, LOCAL_CONFIG_NAME);

    static string ChecksumOf(byte[] text) => Convert.ToHexStringLower(SHA256.HashData(text ?? []));

    static void SaveHash(int hash)
    {
        Prefs.Set(PlayerPrefsConst.CONFIG_HASH_KEY, hash);
        Prefs.Flush();
    }
}
