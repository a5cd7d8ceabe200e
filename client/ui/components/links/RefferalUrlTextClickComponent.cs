namespace Korvo.UI;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows the link by which the player invites his friends, and copies it.</summary>
public sealed class RefferalUrlTextClickComponent : Component
{
    const string Letters = "0123456789abcdefghijklmnopqrstuvwxyz";
    const string Hidden = "q7xk2mz9cw4r0vbt6ynp1hsd8jf5laeg3oui";

    [Authored("words")]
    UniversalTextComponent _textComponent;

    [Authored("copy"), Optional]
    Button _copyButton;
    HostController _hostController;
    NotificationController _notificationController;
    Player _player;
    string _fullUrl = "";

    [Inject]
    void Construct(HostController hostController, NotificationController notificationController, Player player)
    {
        _hostController = hostController;
        _notificationController = notificationController;
        _player = player;
    }

    protected override void Created()
    {
        if (_copyButton)
            _copyButton.Clicked += OnCopyClick;
    }

    protected override void Destroyed()
    {
        if (_copyButton)
            _copyButton.Clicked -= OnCopyClick;
    }

    protected override void OnEnabled()
    {
        if (
            _hostController?.CurrentConnectData?.Host is not { PlatformHost: { } site }
            || _player.AccountId is not { } account
        )
            return;
        _fullUrl = string.Format(
            CultureInfo.InvariantCulture,
            SocialConst.REFFERAL_LINK,
            Uri.UnescapeDataString(site),
            Hide(account)
        );
        _textComponent.SetText(_fullUrl);
    }

    public void OnCopyClick()
    {
        Device.Clipboard = _fullUrl;
        _notificationController.ShowToast("notifications.copy_to_clipboard");
    }

    /// <summary>The account's id is nobody's business: each letter stands for another.</summary>
    public static string Hide(string accountId) => string.Concat(accountId.ToLowerInvariant().Select(Hide));

    static char Hide(char letter)
    {
        int place = Letters.IndexOf(letter);
        return place < 0 ? '-' : Hidden[place];
    }
}
