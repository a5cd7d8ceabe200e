namespace Korvo.Net;

using System.Security.Cryptography;
using System.Text;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Loads the server configuration after each login. The device keeps a copy, so that the server only has to send what
/// has changed.
/// </summary>
/// <remarks>
/// The document is large: reading it, and reading or writing the copy, is one job of the worker, so that the player's
/// record cannot overtake it. The copy counts only while the preferences hold its hash and its checksum. They are noted
/// when the text has proven readable: whatever goes wrong, the next login gets the text anew.
/// </remarks>
public sealed class ConfigClientLogic(
    DynamicConfig config,
    KeptConfig keptConfig,
    AsyncDeserialize deserialize,
    [Id("MetaSocket")] WebSocketClient client
) : IClientLogic
{
    const int DEFAULT_VALUE = -1;
    const string LOCAL_CONFIG_NAME = "LocalConfig.json";

    /// <summary>The preference that tells what the copy's bytes must be.</summary>
    const string CHECKSUM_KEY = "ConfigChecksum";

    public void Event(string jsonObject)
    {
        deserialize.Read(
            jsonObject,
            Load,
            parsed =>
            {
                foreach (string remark in parsed.Remarks)
                    EngineConsole.Write(remark);
                config.UpdateConfig(parsed);
            }
        );
        // A new configuration has all missions closed.
        client.SendMessage(nameof(RemoteEventName.missions_get), Json.Write(new SimpleStringDto()));
    }

    /// <summary>
    /// What a login has to report: the hash of the copy on this device, or -1 when there is none or it is damaged, so
    /// that the server sends the text.
    /// </summary>
    public static int GetClientHash()
    {
        if (ChecksumOfCopy() != Prefs.GetString(CHECKSUM_KEY))
            SetHash(DEFAULT_VALUE);
        return Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE);
    }

    /// <summary>Whether the copy on this device is the server's present configuration.</summary>
    public static bool IsClientHashCorrect(int serverHash) =>
        serverHash != DEFAULT_VALUE && Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE) == serverHash;

    /// <summary>
    /// Keeps a copy of the configuration; any thread may call it. Preferences that never reach the disk only cost a
    /// download: the old checksum does not fit the new copy.
    /// </summary>
    public static void SaveLocalConfig(ConfigJson received)
    {
        SetHash(DEFAULT_VALUE);
        byte[] text = Encoding.UTF8.GetBytes(received.cache);
        SafeFile.Write(GetConfigPath(), text);
        Prefs.Set(CHECKSUM_KEY, Convert.ToHexStringLower(SHA256.HashData(text)));
        SetHash(received.hash);
    }

    public static string LoadConfigFromPersistantData() => File.ReadAllText(GetConfigPath());

    public static string GetConfigPath() => Path.Combine(Folders.Data, LOCAL_CONFIG_NAME);

    DynamicConfig Load(string push)
    {
        var pushed =
            Json.Read<ConfigJson>(push) ?? throw new InvalidDataException("The configuration's push is empty.");
        bool isKept = IsClientHashCorrect(pushed.hash);
        SetHash(DEFAULT_VALUE);
        var readAhead = keptConfig.Take();
        var parsed =
            (isKept ? readAhead : null)
            ?? Json.Read<DynamicConfig>(isKept ? LoadConfigFromPersistantData() : pushed.cache ?? "")
            ?? throw new InvalidDataException("The configuration is empty.");
        try
        {
            if (isKept)
                SetHash(pushed.hash);
            else
                SaveLocalConfig(pushed);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A full disk is no reason not to play.
            parsed.Remarks.Add("The configuration cannot be kept: " + e.Message);
        }
        return parsed;
    }

    // Read as a stream: a buffer of that size would now and then make the main thread collect all garbage.
    static string ChecksumOfCopy()
    {
        try
        {
            using var copy = File.OpenRead(GetConfigPath());
            return Convert.ToHexStringLower(SHA256.HashData(copy));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static void SetHash(int hash) => Prefs.Set(PlayerPrefsConst.CONFIG_HASH_KEY, hash);
}
