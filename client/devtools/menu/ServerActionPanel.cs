namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Saves the console's commands on the server under a name, or loads saved ones. Such a set of commands is also called
/// a panel, a profile or macros.
/// </summary>
public sealed class ServerActionPanel : Component
{
    [Authored("field")]
    TextField _profileName;

    [Authored("load")]
    Button _loadButton;

    [Authored("save")]
    Button _saveButton;

    RemoteCommunication _remoteCommunication;
    Action<string> _onOperationComplete;
    string _cheatPanelData;

    /// <summary>The name of the profile that is being loaded; null if the tester has cancelled this.</summary>
    string _loadingName;

    [Inject]
    void Construct(RemoteCommunication remoteCommunication) => _remoteCommunication = remoteCommunication;

    /// <param name="onComplete">Receives the loaded commands, or null after saving.</param>
    public void OpenServerPanel(Action<string> onComplete, string panelData)
    {
        _onOperationComplete = onComplete;
        _cheatPanelData = panelData;
        EnableButtons(true);
        Object.SetActive(true);
    }

    public void SaveProfileToServer()
    {
        if (_profileName.Text == "")
            return;
        _remoteCommunication.InvokeEvent(
            RemoteEventName.adm_macros_save,
            new CheatPanelSaveRequestDto
            {
                PanelName = _profileName.Text,
                PanelData = _cheatPanelData,
                Password = "", // The server does not protect them.
            }
        );
        Cancel();
        _onOperationComplete(null); // Nothing was loaded.
    }

    public void LoadProfileFromServer()
    {
        if (_profileName.Text == "")
            return;
        EnableButtons(false);
        string name = _profileName.Text;
        _loadingName = name;
        _remoteCommunication.InvokeEvent(
            RemoteEventName.adm_macros_get,
            new SimpleStringDto { Data = name },
            reply =>
            {
                if (!IsAlive || _loadingName != name)
                    return;
                if (QAConsole.TryGetPanelScript(reply, out string script))
                {
                    _onOperationComplete(script);
                    Cancel();
                }
                else
                {
                    EnableButtons(true); // TryGetPanelScript has shown the error. The tester can try another name.
                }
            }
        );
    }

    public void Cancel()
    {
        _loadingName = null;
        Object.SetActive(false);
    }

    /// <summary>Cancelling is always possible, because the reply is lost if the connection breaks.</summary>
    void EnableButtons(bool on)
    {
        _saveButton.Interactable = on;
        _loadButton.Interactable = on;
    }
}
