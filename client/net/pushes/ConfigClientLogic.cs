namespace Korvo.Net;

using System.Security.Cryptography;
using System.Text;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Loads the configuration after each login, from the server or from the copy on the device.</summary>
/// <remarks>
/// A single job of the worker thread parses the configuration and reads or writes the copy. Because of this, the
/// player's state is parsed after the configuration.
/// <para>
/// Two preferences belong to the copy: the hash, by which the server identifies a configuration, and a checksum of the
/// file, which shows whether it is damaged. Both are stored after the text was parsed. So after any error, the next
/// login downloads the configuration again.
/// </para>
/// </remarks>
public sealed class ConfigClientLogic(
    DynamicConfig config,
    StoredConfigReader copyReader,
    AsyncDeserialize deserialize,
    [Id("MetaSocket")] WebSocketClient client
) : IClientLogic
{
    /// <summary>The hash while there is no valid copy.</summary>
    const int DEFAULT_VALUE = -1;
    const string LOCAL_CONFIG_NAME = "LocalConfig.json";

    /// <summary>The preference with the checksum of the copy.</summary>
    const string CHECKSUM_KEY = "ConfigChecksum";

    public void Event(string jsonObject)
    {
        deserialize.ParseInBackground(jsonObject, Load, Apply);

        // Requests the states of the missions, because all missions are closed in a new configuration. The reply cannot
        // be applied too early, because it is parsed after the configuration.
        client.SendMessage(nameof(RemoteEventName.missions_get), Json.Write(new SimpleStringDto()));
    }

    void Apply(DynamicConfig parsed)
    {
        // Mostly problems in the tables that did not prevent reading.
        foreach (string remark in parsed.Remarks)
            EngineConsole.Write(remark);
        config.UpdateConfig(parsed);
    }

    /// <summary>
    /// Returns the hash of the copy, which is sent with the login. If the copy is missing or damaged, first resets the
    /// hash to -1, so that the server sends the configuration.
    /// </summary>
    public static int GetClientHash()
    {
        if (GetCopyChecksum() != Prefs.GetString(CHECKSUM_KEY))
            SetHash(DEFAULT_VALUE);
        return Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE);
    }

    /// <summary>Whether the copy is the server's current configuration.</summary>
    public static bool IsClientHashCorrect(int serverHash) =>
        serverHash != DEFAULT_VALUE && Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE) == serverHash;

    /// <summary>
    /// Stores a copy of the configuration. Can be called from any thread. If the preferences are not saved, the old
    /// checksum does not match the new copy, and the next login downloads the configuration again.
    /// </summary>
    public static void SaveLocalConfig(ConfigJson received)
    {
        // The copy is invalid while it is being replaced.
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
        var pushed = Json.Read<ConfigJson>(push) ?? throw new InvalidDataException("The configuration push is empty.");
        bool isCopyCurrent = IsClientHashCorrect(pushed.hash);
        // If the parsing fails, the copy stays invalid.
        SetHash(DEFAULT_VALUE);

        // Also removes a configuration that is not needed. Otherwise the next login could use it, when it is outdated.
        var readAhead = copyReader.TakeConfig();
        var parsed = isCopyCurrent
            ? readAhead ?? Json.Read<DynamicConfig>(LoadConfigFromPersistantData())
            : Json.Read<DynamicConfig>(pushed.cache ?? "");
        if (parsed == null)
            throw new InvalidDataException("The configuration is empty.");

        try
        {
            if (isCopyCurrent)
                SetHash(pushed.hash);
            else
                SaveLocalConfig(pushed);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Only reports the error, because the game can continue without the copy.
            parsed.Remarks.Add("The configuration could not be saved: " + e.Message);
        }
        return parsed;
    }

    // Hashes the file as a stream. A buffer for the whole file would sometimes cause a full garbage collection.
    static string GetCopyChecksum()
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
