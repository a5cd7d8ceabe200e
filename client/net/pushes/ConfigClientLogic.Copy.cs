namespace Korvo.Net;

using System.Security.Cryptography;
using System.Text;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Remote;

// The copy of the configuration on the device. Two preferences belong to it: the hash, by which the server identifies a
// configuration, and a checksum of the file, which shows whether it is damaged.
public sealed partial class ConfigClientLogic
{
    /// <summary>The hash while there is no valid copy.</summary>
    const int DEFAULT_VALUE = -1;
    const string LOCAL_CONFIG_NAME = "LocalConfig.json";

    /// <summary>The preference with the checksum of the copy.</summary>
    const string CHECKSUM_KEY = "ConfigChecksum";

    /// <summary>
    /// Returns the hash of the copy, which is sent with the login. If the copy is missing or damaged, first resets the
    /// hash to -1, so that the server sends the configuration.
    /// </summary>
    public static int GetClientHash()
    {
        bool isIntact = GetCopyChecksum() == Prefs.GetString(CHECKSUM_KEY);
        if (!isIntact)
            InvalidateCopy();
        return StoredHash;
    }

    /// <summary>Whether the copy is the server's current configuration.</summary>
    public static bool IsClientHashCorrect(int serverHash) => serverHash != DEFAULT_VALUE && serverHash == StoredHash;

    /// <summary>
    /// Stores a copy of the configuration. Can be called from any thread, but only after the text was parsed: after an
    /// error, the next login must download the configuration again. It also does so if the preferences are not saved,
    /// because the old checksum does not match the new copy.
    /// </summary>
    public static void SaveLocalConfig(ConfigJson received)
    {
        InvalidateCopy(); // While it is being replaced.
        byte[] text = Encoding.UTF8.GetBytes(received.cache);
        SafeFile.Write(GetConfigPath(), text);
        Prefs.Set(CHECKSUM_KEY, Convert.ToHexStringLower(SHA256.HashData(text)));
        SetHash(received.hash);
    }

    public static string LoadConfigFromPersistantData() => File.ReadAllText(GetConfigPath());

    public static string GetConfigPath() => Path.Combine(Folders.Data, LOCAL_CONFIG_NAME);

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

    static int StoredHash => Prefs.GetInt(PlayerPrefsConst.CONFIG_HASH_KEY, DEFAULT_VALUE);

    static void InvalidateCopy() => SetHash(DEFAULT_VALUE);

    static void SetHash(int hash) => Prefs.Set(PlayerPrefsConst.CONFIG_HASH_KEY, hash);
}
