namespace Korvo.DevTools;

using System.Globalization;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Social;
using Korvo.Tasks;

/// <summary>Starts the game as a new player on the same device. The old account still exists on the server.</summary>
public sealed class DeleteProfilePanel : Component
{
    TaskFactory _taskFactory;
    LoginData _loginData;
    LastLoginSessionController _lastLogin;

    [Inject]
    void Construct(TaskFactory taskFactory, LoginData loginData, LastLoginSessionController lastLogin)
    {
        _taskFactory = taskFactory;
        _loginData = loginData;
        _lastLogin = lastLogin;
    }

    public void OpenPanel() => Object.SetActive(true);

    public void Cancel() => Object.SetActive(false);

    public void DeleteProfile()
    {
        // The server creates a new account for a new device id. The old account still exists there.
        _loginData.SetDeviceId(GetNextId(_loginData.DeviceId));
        _lastLogin.ClearGuestRecord();
        Cancel();
        _taskFactory.Create<RestartTask>().Start();
    }

    /// <summary>Increases the number after the first "_", or appends "_0".</summary>
    public static string GetNextId(string id) =>
        id.Split('_', 2) is [var name, var number]
        && int.TryParse(number, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int n)
            ? $"{name}_{n + 1}"
            : id + "_0";
}
