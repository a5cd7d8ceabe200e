/*
 * Marks the selected letter as viewed when the popup starts to show, and requests its rewards on
 * TAKE_MAIL_REWARD. GoBackIfOpen is handed to the controller as the callback of that request.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Mail;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows a single letter. It closes when the player has collected the rewards.</summary>
public sealed class MailDetailsPopupView : BasePopupView
{
    CacheDataController _cacheDataController;
    MailController _mailController;

    [Inject]
    void Construct(CacheDataController cacheDataController, MailController mailController)
    {
        _cacheDataController = cacheDataController;
        _mailController = mailController;
    }

    /// <summary>
    /// Read from the cache at each use, so a replaced letter is picked up. If it is null, nothing
    /// is requested.
    /// </summary>
    MailData Mail => _cacheDataController.GetData<MailData>(UIConst.SELECTED_MAIL_CACHE_NAME);

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe(TAKE_MAIL_REWARD, TakeReward);
        if (Mail is { IsViewed: false } mail)
            _mailController.ViewMail(mail.Id);
    }

    void TakeReward()
    {
        if (Mail is { } mail)
            _mailController.TakeReward(mail.Id, GoBackIfOpen);
    }
}
