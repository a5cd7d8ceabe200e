namespace Korvo.Game.Controllers;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>Loads the player's letters, collects their rewards, and regularly checks for new ones.</summary>
public sealed class MailController(
    RemoteCommunication remoteCommunication,
    UIMessenger uiMessenger,
    RewardModel rewardModel,
    MailStorage mailStorage,
    NotificationBadgeController notificationBadgeController,
    ClientSettingsController clientSettingsController,
    SpecialReactiveProperty<ClientConfigs> clientConfig,
    GameMessenger gameMessanger
) : IInitializable, IDisposable
{
    const float MAILS_STATUS_UPDATE_INTERVAL = 15;

    // The languages that a request can name. The server ignores them, and writes in the player's language.
    const string Russian = "ru";
    const string English = "en";

    readonly CompositeDisposable _subscriptions = new();

    /// <summary>The letters whose rewards were requested. A double tap must not send a second request.</summary>
    readonly HashSet<string> _requestedRewards = [];
    IDisposable _mailPeriodicUpdater;

    public void Initialize()
    {
        _subscriptions.Add(
            uiMessenger.Subscribe(UIEvents.UIEventsName.ENABLE_AUTOUPDATE_MAILS_STATUS, _ => StartAutoCheckNewMails())
        );
        _subscriptions.Add(
            uiMessenger.Subscribe(UIEvents.UIEventsName.DISABLE_AUTOUPDATE_MAILS_STATUS, _ => StopAutoCheckNewMails())
        );
    }

    public void Dispose()
    {
        StopAutoCheckNewMails();
        _subscriptions.Dispose();
    }

    // ---- the list ----

    /// <summary>
    /// Requests the letters. They arrive before the reply, in <see cref="ProcessNewMailData"/>. The callback is called
    /// after every reply, even an error.
    /// </summary>
    public void StartUpdateData(Action onDataUpdateComplete) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.mail_refresh,
            new LocalizedModel { Lang = IsRussian ? Russian : English },
            _ => onDataUpdateComplete?.Invoke()
        );

    public void ProcessNewMailData(List<MailDto> mails)
    {
        _requestedRewards.Clear(); // Also needed for requests whose reply was lost with the connection.
        mailStorage.UpdateData(mails);
        RaiseMailsUpdated();
    }

    bool IsRussian =>
        clientSettingsController.GetValue(ClientSettingType.Language)
        == Localization.GetIndexByLanguage(DeviceLanguage.Russian);

    void RaiseMailsUpdated() => uiMessenger.Raise(GameEvents.MAIL_DATA_UPDATED);

    // ---- reading, collecting and deleting ----

    public void ViewMail(string mailId) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.mail_view,
            new MailViewRequestDto { MailId = mailId },
            ViewMailCallback
        );

    void ViewMailCallback(RemoteModel reply)
    {
        if (
            !Error.ShowRefusal(reply, LogCategory.REMOTE)
            && reply is MailViewResultModel view
            && mailStorage.GetMail(view.MailId) is { } mail
        )
        {
            bool wasViewed = mail.IsViewed;
            if (!mail.ShowTakeRewardButton) // Otherwise, it stays unread until its reward is collected.
            {
                mail.MarkViewed();
                notificationBadgeController.Unmark(NotificationBadgeType.MAIL, mail);
            }
            if (!wasViewed)
                VantorLog.PrecreatedLogs.SendMailView(mail.Category);
        }
        RaiseMailsUpdated();
    }

    public void TakeReward(string mailId, Action onRewardTakeComplete) =>
        RequestRewards([mailId], onRewardTakeComplete);

    /// <summary>Collects the rewards of all letters. Returns false if there are none.</summary>
    public bool TakeAllRewards()
    {
        var mails = mailStorage.Mails.FindAll(mail => mail.ShowTakeRewardButton);
        if (mails.Count == 0)
            return false;

        // Reports all badges as read in a single request. They need not wait for the reply, because the server only
        // refuses if no reward is left.
        notificationBadgeController.Unmark(NotificationBadgeType.MAIL, mails);
        RequestRewards(mails.ConvertAll(mail => mail.Id), onRewardTakeComplete: null);
        return true;
    }

    void RequestRewards(List<string> ids, Action onRewardTakeComplete)
    {
        // Adds the letters to the requested ones, and leaves out those that were already requested.
        var newIds = ids.FindAll(_requestedRewards.Add);
        if (newIds.Count == 0)
            return;

        remoteCommunication.InvokeEvent(
            RemoteEventName.mail_reward_take,
            new MailRewardTakeRequestDto { MailIds = newIds },
            reply =>
            {
                _requestedRewards.ExceptWith(newIds);
                onRewardTakeComplete?.Invoke();
                TakeMailRewardCallback(reply);
            }
        );
    }

    void TakeMailRewardCallback(RemoteModel reply)
    {
        if (!Error.ShowRefusal(reply, LogCategory.REMOTE) && reply is MailRewardTakeCallbackModel taken)
        {
            foreach (string id in taken.MailIds ?? [])
            {
                var mail = mailStorage.GetMail(id);
                if (mail == null)
                    continue;
                mail.MarkCollected();
                notificationBadgeController.Unmark(NotificationBadgeType.MAIL, mail);
            }

            TryPlayCollectPremiumSound(taken.RewardContainer);
            rewardModel.AddRewards(
                taken.RewardContainer,
                "reward_popup_view.mail_rewards_collected".Translate(),
                isNeedCreateFlyItems: true
            );
        }
        RaiseMailsUpdated();
    }

    void TryPlayCollectPremiumSound(BaseRewardContainer container)
    {
        if (
            clientConfig.Value is { } configs
            && container is SimpleRewardContainer { Reward: { } rewards }
            && rewards.Exists(item => item.Types == ItemType.PREMIUM)
        )
            gameMessanger.RaiseEvent(new PlayAudioEventSignal(configs.AudioConfig.CollectPremiumSoundEvent, 0));
    }

    /// <summary>Deletes all letters that the player has read. The remaining letters arrive before the reply.</summary>
    public void DeleteViewedMails(Action onOperationComplete) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.mail_delete_viewed,
            new LocalizedModel { Lang = Russian },
            reply => DeleteMailCallback(reply, onOperationComplete)
        );

    void DeleteMailCallback(RemoteModel reply, Action onOperationComplete)
    {
        Error.ShowRefusal(reply, LogCategory.REMOTE);
        onOperationComplete?.Invoke();
        RaiseMailsUpdated();
    }

    // ---- notifications ----

    public void ReadAllMailNotifications()
    {
        notificationBadgeController.ReadAllMailNotifications();
        gameMessanger.RaiseEvent(new NotViewedMailsUpdatedSignal(false));
    }

    void StartAutoCheckNewMails()
    {
        CheckNotViewedMailsCount();
        StopAutoCheckNewMails();
        _mailPeriodicUpdater = Clock.Every(MAILS_STATUS_UPDATE_INTERVAL, CheckNotViewedMailsCount, unscaled: true);
    }

    void StopAutoCheckNewMails()
    {
        _mailPeriodicUpdater?.Dispose();
        _mailPeriodicUpdater = null;
    }

    void CheckNotViewedMailsCount() =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.mail_check_not_viewed,
            new SimpleStringDto(),
            reply =>
            {
                if (reply is NotViewedMailsAmountCallback { Error: ServerError.OK } amount)
                    gameMessanger.RaiseEvent(new NotViewedMailsUpdatedSignal(amount.IsHaveNotViewed));
            }
        );
}
