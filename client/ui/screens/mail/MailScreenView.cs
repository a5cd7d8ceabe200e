/*
 * Loads the player's letters and switches between three parts: the loading sign, the list, and the
 * notice for an empty mailbox. ShowAnimationStart subscribes first and then requests the data, and
 * OnDataReceived shows the outcome. The selected letter lives in the cache, not in a field, and
 * the methods for reading and collecting take it from there. OnMailUpdated keeps that selection
 * valid when the stored letters change.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Game.Mail;
using Korvo.Logging;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's mailbox: the list of letters on the left, and the selected letter on the right.</summary>
public sealed class MailScreenView : BaseWindow
{
    [Authored("letters")]
    SceneObject _mainContentObject;

    [Authored("loading")]
    SceneObject _loadingObject;

    [Authored("empty")]
    SceneObject _noMailsObject;
    ContextDataViewModel _screenViewModel;

    MailController _mailController;
    NotificationController _notificationController;
    CacheDataController _cacheDataController;
    MailStorage _mailStorage;

    [Inject]
    void ProfileConstruct(
        MailController mailController,
        NotificationController notificationController,
        CacheDataController cacheDataController,
        MailStorage mailStorage
    )
    {
        _mailController = mailController;
        _notificationController = notificationController;
        _cacheDataController = cacheDataController;
        _mailStorage = mailStorage;
    }

    MailData Selected => _cacheDataController.GetData<MailData>(UIConst.SELECTED_MAIL_CACHE_NAME);

    protected override void Created()
    {
        base.Created();
        _screenViewModel = GetComponent<ContextDataViewModel>();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // Uses the same callback as loading, so the first remaining letter is selected after the
        // deletion.
        Subscribe(DELETE_VIEWED_MAILS, () => _mailController.DeleteViewedMails(OnDataReceived));
        Subscribe(COLLECT_ALL_MAIL_REWARDS, TakeAllRewards);
        Subscribe(TAKE_MAIL_REWARD, TakeReward);
        Subscribe(SHOW_MAIL_DETAILS, MarkRead);
        Subscribe(GameEvents.MAIL_DATA_UPDATED, OnMailUpdated);
        RequestData();
        _mailController.ReadAllMailNotifications();
    }

    void RequestData()
    {
        // Must come before the request: OnMailUpdated takes the active loading sign to mean that a
        // reply is still due.
        Show(_loadingObject);
        _mailController.StartUpdateData(OnDataReceived);
    }

    /// <summary>Shows the letters, and selects the first one.</summary>
    void OnDataReceived()
    {
        // The reply can arrive after the screen has been destroyed.
        if (!IsAlive)
            return;

        bool isEmpty = _mailStorage.Mails.Count == 0;
        if (!isEmpty)
        {
            // Must come before MarkRead, which takes the letter from the cache.
            _cacheDataController.AddCacheData(UIConst.SELECTED_MAIL_CACHE_NAME, _mailStorage.Mails[0]);
            MarkRead();
        }
        // This also switches the loading sign off, and from then on OnMailUpdated handles updates
        // itself.
        Show(isEmpty ? _noMailsObject : _mainContentObject);
        _screenViewModel.ExecuteUpdate();
    }

    /// <summary>
    /// Selects the same letter again, because every update creates new objects. If it no longer exists, or none was
    /// selected, the first letter is selected.
    /// </summary>
    void OnMailUpdated()
    {
        if (_loadingObject.ActiveSelf)
            return; // OnDataReceived is about to show the letters.

        var selected = Selected;
        var updated = selected == null ? null : _mailStorage.GetMail(selected.Id);
        // The comparison is by identity in the usual case: an equal id with a new object replaces
        // the cached one, while the same object needs no change.
        if (updated == null)
            OnDataReceived();
        else if (updated != selected)
            _cacheDataController.AddCacheData(UIConst.SELECTED_MAIL_CACHE_NAME, updated);
    }

    void Show(SceneObject part) => part.ActivateOnly(_mainContentObject, _loadingObject, _noMailsObject);

    void MarkRead()
    {
        // A letter that is already viewed causes no further request.
        if (Selected is { IsViewed: false } mail)
            _mailController.ViewMail(mail.Id);
    }

    void TakeReward()
    {
        var mail = Selected;
        if (mail == null)
            return;

        _mailController.TakeReward(mail.Id, onRewardTakeComplete: null);
        VantorLog.PrecreatedLogs.SendMailGetRewardsClick();
    }

    void TakeAllRewards()
    {
        // False means that nothing was requested, and the player is told so. The click is logged
        // in both cases.
        if (!_mailController.TakeAllRewards())
            _notificationController.ShowToast("notifications.mail_rewards_already_collected");
        VantorLog.PrecreatedLogs.SendMailGetAllRewardsClick();
    }
}
