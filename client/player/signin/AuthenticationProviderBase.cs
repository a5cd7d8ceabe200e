namespace Korvo.Social;

using Korvo.App;
using Korvo.Const;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.SocialConst;

/// <summary>
/// Base class of all ways to sign in. Stores the user's id, and links the current account to it. The game's own server
/// only accepts <see cref="Guest"/> and <see cref="PlatformOAuth"/>.
/// </summary>
public abstract class AuthenticationProviderBase : IAuthenticationProvider
{
    const string ALREADY_LINKED = "error_link_already_used";

    RemoteCommunication _remoteCommunication;
    Player _player;
    PlayerPublicDataController _playerPublicData;
    NotificationController _notificationController;
    IPrefsStorageController _playerPrefsController;
    LastLoginSessionController _lastLoginSessionController;
    protected HostController _hostController;

    [Inject]
    void Construct(
        RemoteCommunication remoteCommunication,
        Player player,
        PlayerPublicDataController playerPublicData,
        HostController hostController,
        NotificationController notificationController,
        IPrefsStorageController playerPrefs,
        LastLoginSessionController lastLoginSession
    )
    {
        _remoteCommunication = remoteCommunication;
        _player = player;
        _playerPublicData = playerPublicData;
        _hostController = hostController;
        _notificationController = notificationController;
        _playerPrefsController = playerPrefs;
        _lastLoginSessionController = lastLoginSession;
    }

    public abstract CredentialType SocialType { get; }
    public SocialUser User { get; protected set; } = new();

    public virtual void Initialize()
    {
        User = new() { Id = _playerPrefsController.GetString(GetSocialPref(SocialType), "") };
        Secrets.Add(User.Id);
        VantorLog.Log(LogCategory.SOCIAL, "Init " + GetType().Name);
    }

    public abstract void Authenticate(Action<bool> onDone);

    public virtual void Logout() { }

    protected void SaveUserId()
    {
        Secrets.Add(User.Id);
        _playerPrefsController.SaveString(GetSocialPref(SocialType), User.Id);
    }

    /// <summary>
    /// Stores the id of a player who has signed in. If the game is already running, first links the current account to
    /// this id. Otherwise, the next start would open another account.
    /// </summary>
    protected void SaveUserIdAndLinkAccount(SocialUser user, Action<bool> linkComplete)
    {
        if (_player.IsInited.Value)
            LinkAccount(user.Id, Complete);
        else
            Complete(isSuccess: true);

        void Complete(bool isSuccess)
        {
            if (isSuccess)
            {
                User = user;
                SaveUserId();
            }
            linkComplete(isSuccess);
        }
    }

    void LinkAccount(string code, Action<bool> linkComplete)
    {
        if (string.IsNullOrEmpty(code))
        {
            linkComplete(false);
            return;
        }
        Secrets.Add(code);
        var request = new LinkAccount(SocialType, code);
        _remoteCommunication.InvokeEvent(
            RemoteEventName.link_account,
            request,
            reply =>
            {
                switch (reply.Error)
                {
                    case ServerError.OK:
                        _notificationController.ShowToast("notifications.link_completed");
                        _playerPublicData.UpdateOwnPlayerData();
                        SaveLastMethod();
                        break;
                    case ALREADY_LINKED:
                        OfferPlatformSite();
                        break;
                    default:
                        Error.ShowError(MessagesConst.SOCIAL_AUTH_ERROR);
                        break;
                }
                linkComplete(reply.Error == ServerError.OK);
            }
        );
    }

    /// <summary>
    /// Explains that the player's account on the platform already has another town, and offers to open the platform's
    /// site.
    /// </summary>
    void OfferPlatformSite() =>
        DialogWindow.Instance.ShowDialog(
            MessagesConst.ERROR_TITLE,
            MessagesConst.SOCIAL_ANOTHER_SITE,
            () => Device.OpenUrl(Uri.UnescapeDataString(_hostController.CurrentConnectData.Host.PlatformHost ?? "")),
            onCancel: null
        );

    /// <summary>
    /// Stores this as the method of the current account, and saves the player's progress for it. After a sign-in at the
    /// start of the game, the login does this.
    /// </summary>
    protected void SaveLastMethod()
    {
        _playerPrefsController.SaveString(PlayerPrefsConst.LAST_AUTH_METHOD, $"{SocialType}");
        _lastLoginSessionController.UpdateLoginSessionData();
    }
}
