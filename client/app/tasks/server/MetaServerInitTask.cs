namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Shop;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Services;
using Korvo.Settings;
using Korvo.Social;

/// <summary>Signs in to the meta server. Ends when the player's data has arrived.</summary>
public sealed class MetaServerInitTask(
    MetaServerInitController metaServerInitController,
    HostController hostController,
    GameMessenger gameMessenger,
    SpecialReactiveProperty<GameConfig> gameConfig,
    SocialAuthenticationController socialAuthentication,
    FirebasePushController pushController,
    ShopController shopController,
    DynamicConfig config
) : BaseTask(gameMessenger)
{
    string _concreteHostName;
    bool _isDisposed;

    protected override double TimeoutInSeconds => 60;

    /// <param name="concreteHostName">
    /// The address of the meta server. If it is empty, the address of the current realm is used.
    /// </param>
    public MetaServerInitTask Init(string concreteHostName)
    {
        _concreteHostName = concreteHostName;
        return this;
    }

    public override void Start()
    {
        base.Start();
        _isDisposed = false;
        _gameMessenger.Subscribe<LoginSignal>(OnLoggedIn);

        string address = string.IsNullOrEmpty(_concreteHostName)
            ? hostController.CurrentConnectData.Realm.Host
            : _concreteHostName;
        EngineConsole.Write("Connecting from " + SystemInfo.Current.Platform);
        var login = CreateLogin();
        VantorLog.Log(LogCategory.INIT, $"IsPushNotificationsEnabled: {login.IsPushNotificationsEnabled}");

        var credential = socialAuthentication.Credential;
        var request = new AuthRequestModel
        {
            Credential = credential,
            AppId = hostController.CurrentConnectData.Realm.AppId,
        };
        metaServerInitController.AsyncUpdateTokenIfNeed(
            request,
            error =>
            {
                // Does not connect if the task has already ended, because no code would close the connection.
                if (_isDisposed)
                    return;
                if (!string.IsNullOrEmpty(error))
                {
                    Fail(error, hideMessage: false);
                    return;
                }

                // There is a token, so the sign-in service has accepted this method.
                Prefs.Set(PlayerPrefsConst.LAST_AUTH_METHOD, $"{credential.Type}");
                metaServerInitController.Connect(address, login, OnLoginFailed);
            }
        );
    }

    public override void Dispose()
    {
        base.Dispose();
        _isDisposed = true;
        _gameMessenger.Unsubscribe<LoginSignal>(OnLoggedIn);
    }

    LoginDto CreateLogin() =>
        new()
        {
            Session = QuibrelLog.GetSessionID,
            Version = gameConfig.Value.CurrentVersion,
            VersionCode = gameConfig.Value.VersionCode,
            ConfigCode = ConfigClientLogic.GetClientHash(),
            IsPushNotificationsEnabled = pushController.IsPushNotificationsEnabled,
            CC = GetIPDataTask.CountryCode,
            Language = Localization.CurrentLanguage.LanguageCode,
            Platform = SystemInfo.Current.Platform,
            CurrencyCode = shopController.ShopCurrency,
            DeviceCode = new DeviceCode().Code,
        };

    void OnLoggedIn(LoginSignal signal)
    {
        Dispose(); // Ignores later logins.
        // Fails if the configuration is missing, because the city would be empty. The next login downloads it again.
        if (config.IsLoaded)
            TaskComplete();
        else
            TaskError("message.config_not_readable".Translate());
    }

    void OnLoginFailed(string message, bool hideMessage)
    {
        if (string.IsNullOrEmpty(message))
            return; // The task then fails when its time is over.

        // The token may be the reason, so the next start requests a new one.
        Clock.NextFrame(TokenHelper.DeleteToken);
        Fail(message, hideMessage);
    }

    void Fail(string reason, bool hideMessage) =>
        TaskError(TaskErrors.GetErrorText(MessagesConst.GET_TOKEN_ERROR, reason), hideMessage);
}
