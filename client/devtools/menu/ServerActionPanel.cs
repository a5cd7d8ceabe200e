namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Saves the console's commands on the server under a name, or loads saved ones.</summary>
public sealed class ServerActionPanel : Component
{
    [Authored("field")]
    TextField _profileName;

    [Authored("load")]
    Button _loadButton;

    [Authored("save")]
    Button _saveButton;

    [Authored("cancel")]
    Button _cancelButton;

    RemoteCommunication _remoteCommunication;
    Action<string> _onOperationComplete;
    string _cheatPanelData;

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
                Password = "",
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
        _remoteCommunication.InvokeEvent(
            RemoteEventName.adm_macros_get,
            new SimpleStringDto { Data = _profileName.Text },
            reply =>
            {
                if (!IsAlive)
                    return;
                if (QAConsole.TryGetPanelScript(reply, out string script))
                {
                    _onOperationComplete(script);
                    Cancel();
                }
                else
                {
                    EnableButtons(true);
                }
            }
        );
    }

    public void Cancel() => Object.SetActive(false);

    void EnableButtons(bool on)
    {
        _cancelButton.Interactable = on;
        _saveButton.Interactable = on;
        _loadButton.Interactable = on;
    }
}
