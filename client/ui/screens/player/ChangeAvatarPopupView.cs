/*
 * Keeps a provisional choice of portrait or frame in the avatar storage and sends it to the server
 * only on confirmation. One flag decides which of the two is being edited, and so which cache
 * entry, selected id and remote event are used. Every change of mode first restores the player's
 * current look, then remembers its id as the baseline. A pick goes from the cache into the
 * storage, and UpdateSelection compares it with that baseline.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the player change his portrait and its frame. Unconfirmed changes are discarded.</summary>
public sealed class ChangeAvatarPopupView : BaseWindow
{
    const string SelectAvatar = "SelectAvatar";
    const string SelectedAvatar = "cache_SelectedAvatar";
    const string SelectedBorder = "cache_SelectedBorder";

    [Authored("avatars")]
    ScrollView _avatarsScrollRect;

    [Authored("frames")]
    ScrollView _framesScrollRect;

    [Authored("tab")]
    Toggle _avatarsTab;

    [Authored("confirm")]
    SceneObject _confirmButton;
    RemoteCommunication _remoteCommunication;
    AvatarStorage _avatarStorage;
    CacheDataController _cacheController;
    PlayerAccountInfo _accountInfo;
    bool _isBorderMode;
    /// <summary>
    /// The id that was selected when the mode was last set. The confirm button depends on the
    /// difference from it.
    /// </summary>
    string _currentId;

    [Inject]
    void Construct(
        RemoteCommunication remoteCommunication,
        AvatarStorage avatarStorage,
        CacheDataController cacheController,
        PlayerAccountInfo accountInfo
    )
    {
        _remoteCommunication = remoteCommunication;
        _avatarStorage = avatarStorage;
        _cacheController = cacheController;
        _accountInfo = accountInfo;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _cacheController.AddCacheData(SelectedAvatar, _avatarStorage.GetAvatarContent(_accountInfo.Avatar.Value));
        Subscribe(SelectAvatar, OnSelected);
        SetAvatarMode();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _framesScrollRect.NormalizedPosition = new(0, 1);
        _avatarsScrollRect.NormalizedPosition = new(0, 1);
    }

    /// <summary>Switches between portraits and frames, and resets the selection to the player's current ones.</summary>
    public void SetBorderMode(bool isBorderMode)
    {
        // The mode must be set before SelectedId is read below, because it decides which id that
        // returns. Both selections are reset, so a portrait that was picked but not confirmed is
        // lost on a switch to frames.
        _isBorderMode = isBorderMode;
        _avatarStorage.SelectAvatar(_accountInfo.Avatar.Value);
        _avatarStorage.SelectBorder(_accountInfo.AvatarBorder.Value);
        _currentId = SelectedId;
        UpdateSelection();
    }

    public void SetAvatarMode()
    {
        _avatarsTab.IsOn = true;
        SetBorderMode(isBorderMode: false);
    }

    string SelectedId => _isBorderMode ? _avatarStorage.SelectedAvatarBorderId : _avatarStorage.SelectedAvatarId;

    void OnSelected()
    {
        // Portraits and frames have separate cache entries, so the mode picks the one to read. An
        // empty entry leaves the selection as it was.
        var chosen = _cacheController.GetData<AvatarContent>(_isBorderMode ? SelectedBorder : SelectedAvatar);
        if (chosen == null)
            return;

        if (_isBorderMode)
            _avatarStorage.SelectBorder(chosen.Id);
        else
            _avatarStorage.SelectAvatar(chosen.Id);

        UpdateSelection();
    }

    void UpdateSelection()
    {
        // With "a" as the baseline, picking "b" shows the button and picking "a" again hides it.
        _confirmButton.SetActive(SelectedId != _currentId);
        Raise(AVATARS_UPDATED);
    }

    public void ConfirmChangeAvatar()
    {
        bool isBorder = _isBorderMode; // The mode may have changed when the reply arrives.
        // The id is read here, when the request is built, so a later reset of the selection does
        // not alter what is sent. The popup then goes back without waiting for the reply.
        _remoteCommunication.InvokeEvent(
            isBorder ? RemoteEventName.profile_change_frame : RemoteEventName.profile_change_avatar,
            new SimpleStringDto { Data = SelectedId },
            reply => OnReply(reply, isBorder)
        );
        GameEventMessage.SendBack(Object);
    }

    /// <summary>
    /// Static, because the reply may come after the popup has closed. It uses only its arguments.
    /// </summary>
    static void OnReply(RemoteModel reply, bool isBorder)
    {
        if (reply.Error != ServerError.OK)
        {
            VantorLog.LogError(LogCategory.UI, $"The new look was refused: {reply.Error}");
            Error.ShowError(reply.Error);
        }
        else if (!isBorder)
        {
            VantorLog.PrecreatedLogs.SendProfileChangeAvatar(); // There is no event for a new border.
        }
    }
}
