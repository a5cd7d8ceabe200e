namespace Korvo.Net;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// Keeps the id by which the server knows a guest. Whoever has it has the account, so it is random, and a damaged file
/// is replaced by the version before rather than by a new id.
/// </summary>
public sealed class LoginData : IInitializable
{
    const string FILENAME = "login.data";

    LoginMeta _data = new() { DeviceId = Util.RandomString(32) };

    public string DeviceId => _data.DeviceId;
    public string FilePath => Path.Combine(Folders.Data, FILENAME);

    public void Initialize()
    {
        var kept = SafeFile.Read(FilePath, Read);
        _data = kept ?? _data;
        Secrets.Add(DeviceId);
        if (kept == null)
            Save();
    }

    /// <summary>Another id is another player: the stored token no longer fits.</summary>
    public void SetDeviceId(string deviceId)
    {
        if (deviceId != DeviceId)
            TokenHelper.DeleteToken();
        _data.DeviceId = deviceId;
        Secrets.Add(deviceId);
        Save();
    }

    static LoginMeta Read(string text) =>
        Json.Read<LoginMeta>(text) is { DeviceId.Length: > 0 } data
            ? data
            : throw new InvalidDataException("It holds no device id.");

    /// <summary>
    /// Writes the file twice: the second time, the first becomes the spare copy that is read if the disk has damaged
    /// the file, and that copy has to hold the same id.
    /// </summary>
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
