namespace Korvo.Net;

using Korvo.Engine;

/// <summary>An id for this installation of the game. It never changes, and is sent with every login.</summary>
public sealed class DeviceCode
{
    const string DEVICE_CODE_KEY = "DeviceCode";

    public DeviceCode()
    {
        Code = Prefs.GetString(DEVICE_CODE_KEY);
        if (Code != "")
            return;
        Code = Guid.NewGuid().ToString();
        Prefs.Set(DEVICE_CODE_KEY, Code);
        Prefs.Flush();
    }

    public string Code { get; }
}
