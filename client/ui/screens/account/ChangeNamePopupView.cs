namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Lets the player change his name. While he types, the popup shows what is wrong with the new name.</summary>
public sealed class ChangeNamePopupView : BaseWindow
{
    [Authored("field")]
    TextField _nameField;

    [Authored("error")]
    UniversalTextComponent _errorText;
    RemoteCommunication _remoteCommunication;
    Player _player;

    [Inject]
    void Construct(RemoteCommunication remoteCommunication, Player player)
    {
        _remoteCommunication = remoteCommunication;
        _player = player;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _nameField.Changed += ShowProblem;
        RunWhenHidden(() => _nameField.Changed -= ShowProblem);
        _nameField.Submitted += Submit;
        RunWhenHidden(() => _nameField.Submitted -= Submit);
        _nameField.Text = _player.AccountInfo.Name.Value;
        _errorText.SetText("");
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _nameField.Focus();
        _nameField.Select(0, _nameField.Text.Length);
    }

    void Submit(string name) => ConfirmChangeName();

    NameValidationResultType ValidateName(string name) =>
        NameRules.Validate(
            name,
            _player.AccountInfo.Name.Value,
            Localization.CurrentLanguage.Language == DeviceLanguage.Korean
        );

    void ShowProblem(string name) => _errorText.SetText(NameRules.GetErrorKey(ValidateName(name))?.Translate() ?? "");

    public void ConfirmChangeName()
    {
        string name = _nameField.Text;
        if (ValidateName(name) != NameValidationResultType.Success)
        {
            _nameField.Focus(); // so that the player can correct the name
            return;
        }
        _remoteCommunication.InvokeEvent(
            RemoteEventName.profile_change_name,
            new SimpleStringDto { Data = name },
            OnReply
        );
        GameEventMessage.SendBack(Object);
    }

    static void OnReply(RemoteModel reply)
    {
        if (reply.Error == ServerError.OK)
        {
            VantorLog.PrecreatedLogs.SendProfileChangeName();
            return;
        }
        VantorLog.LogError(LogCategory.UI, $"The new name was refused: {reply.Error}");
        Error.ShowError(reply.Error);
    }
}
