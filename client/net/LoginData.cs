namespace Korvo.Net;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// Stores the random device id, which gives access to a guest's account. Treat it like a password. If the file is
/// damaged, its previous version is used.
/// </summary>
public sealed class LoginData : IInitializable
{
    const string FILENAME = "login.data";

    LoginMeta _data = new() { DeviceId = Util.RandomString(32) }; // From a cryptographic generator.

    public string DeviceId => _data.DeviceId;
    public string FilePath => Path.Combine(Folders.Data, FILENAME);

    public void Initialize()
    {
        bool isOpened = false;
        var stored = SafeFile.Read(
            FilePath,
            text =>
            {
                isOpened = true;
                return Parse(text);
            }
        );
        if (stored != null)
            _data = stored;
        Secrets.Add(DeviceId);

        // Keeps the new id if there was none, or only a damaged one. But a file that another program has locked still
        // contains the id of the player's town, which the next start needs.
        bool isLocked = File.Exists(FilePath) && !isOpened;
        if (stored == null && !isLocked)
            Save();
    }

    /// <summary>
    /// Changes the id, so that the next start opens another account. Also deletes the token of the old one.
    /// </summary>
    public void SetDeviceId(string deviceId)
    {
        if (deviceId != DeviceId)
            TokenHelper.DeleteToken();
        _data.DeviceId = deviceId;
        Secrets.Add(deviceId);
        Save();
    }

    static LoginMeta Parse(string text)
    {
        var data = Json.Read<LoginMeta>(text);
        if (string.IsNullOrEmpty(data?.DeviceId))
            throw new InvalidDataException("The login data has no device id.");
        return data;
    }

    /// <summary>Writes the file twice, so that the backup copy also contains the current id.</summary>
    void Save()
    {
        SafeFile.Write(FilePath, Json.Write(_data));
        SafeFile.Write(FilePath, Json.Write(_data));
    }

    sealed class LoginMeta
    {
        public string DeviceId;
    }
}
