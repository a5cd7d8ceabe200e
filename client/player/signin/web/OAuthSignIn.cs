namespace Korvo.Social;

using System.Globalization;
using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>
/// Signs in on a web page. The client creates a session id, and passes it to the page. Then it requests the result for
/// this id from the sign-in service. After a success, the session id becomes the id of the user.
/// </summary>
public abstract class OAuthSignIn : AuthenticationProviderBase
{
    const string OAUTH_LINK = "{0}/sign-in?provider={1}&state={2}&app={3}&country={4}";
    const string SUCCESS_LINK_PART = "/pages/success.html";
    const string REGISTRATION_LINK_PART = "/mail/registration";

    /// <summary>The name of the browser for pages inside the game. Only phones show them there.</summary>
    const string MobileBrowser =
        "Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/117.0.5938.153 Mobile Safari/537.36";

    SpecialReactiveProperty<GameConfig> _gameConfig;
    OAuthStatusWaiter _statusWaiter;
    IWebView _webView;
    string _sessionID;
    Action<bool> _onDone;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig, OAuthStatusWaiter statusWaiter, IWebView webView)
    {
        _gameConfig = gameConfig;
        _statusWaiter = statusWaiter;
        _webView = webView;
    }

    /// <summary>The name of the provider at the sign-in service.</summary>
    protected abstract string _authType { get; }
    protected virtual bool _isUseWebView => true;
    protected virtual bool _isPortrait => false;
    protected virtual Color? _webViewBackColor => null;

    public override void Authenticate(Action<bool> onDone)
    {
        // Only one sign-in can run at a time. This calls the old _onDone, so it must come first.
        _statusWaiter.Cancel();
        _onDone = onDone;
        _sessionID = $"GP_{Guid.NewGuid()}"; // The sign-in service expects this format.
        Secrets.Add(_sessionID);

        var connection = _hostController.CurrentConnectData;
        // The configured addresses may be escaped.
        string service = Uri.UnescapeDataString($"{connection.Host.AuthHost}/{_gameConfig.Value.AuthServerPath}");
        string page = string.Format(
            CultureInfo.InvariantCulture,
            OAUTH_LINK,
            service,
            _authType,
            _sessionID,
            connection.Host.AppId,
            connection.Region.Value
        );
        if (_webView.IsSupported && _isUseWebView)
            OpenWebView(page, new Uri(service).Host);
        else
            Device.OpenUrl(page);

        _statusWaiter.OnOAuthComplete += OAuthComplete; // This handler removes itself, also after Cancel.
        _statusWaiter.StartStatusWaiter(service, _sessionID);
    }

    void OpenWebView(string url, string host)
    {
        var size = new Vector2(Device.Width, Device.Height);
        _webView.Open(
            new()
            {
                Url = url,
                IsPortrait = _isPortrait,
                Size = _isPortrait ? new(size.Y, size.X) : size,
                BackColor = _webViewBackColor,
                UserAgent = MobileBrowser,
                // Only called when the player closes the page, not by ClosePage. Requests the result from the service,
                // because the address alone does not prove that the player is signed in.
                Closed = address =>
                {
                    if (IsSuccessAddress(address, host))
                        _statusWaiter.GetAdditionalRequest();
                    else
                        _statusWaiter.Cancel();
                },
                // Also closes a page that could not be loaded. The player can then cancel the sign-in in the game.
                Loaded = (address, status) =>
                {
                    if (status != 200 || IsSuccessAddress(address, host))
                        ClosePage();
                },
                MessageReceived = path =>
                {
                    if (path.Contains("auth-success", StringComparison.Ordinal))
                        ClosePage();
                },
            }
        );

        void ClosePage()
        {
            _statusWaiter.GetAdditionalRequest();
            _webView.Close();
        }
    }

    static bool IsSuccessAddress(string address, string host)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Host != host)
            return false;

        bool isRegistration = page.AbsolutePath.EndsWith(REGISTRATION_LINK_PART, StringComparison.Ordinal);
        return isRegistration
            ? page.Query.Contains("status=confirm", StringComparison.Ordinal)
            : page.AbsolutePath.EndsWith(SUCCESS_LINK_PART, StringComparison.Ordinal);
    }

    void OAuthComplete(bool isSuccess, string error)
    {
        _statusWaiter.OnOAuthComplete -= OAuthComplete;
        if (!string.IsNullOrEmpty(error))
            Error.ShowError(error);
        if (isSuccess)
            SaveUserIdAndLinkAccount(new() { Id = _sessionID }, _onDone);
        else
            _onDone(false);
    }
}
