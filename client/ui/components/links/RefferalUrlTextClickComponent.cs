/*
 * Builds the invitation link whenever the component is enabled, from the platform's host and the
 * hidden form of the player's account id. The finished link is both shown and kept in _fullUrl,
 * which is what the copy button puts on the clipboard. The injected controllers and the player
 * must be set before that.
 */
namespace Korvo.UI;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shows the link with which the player can invite friends, and copies it.</summary>
public sealed class RefferalUrlTextClickComponent : Component
{
    const string Letters = "0123456789abcdefghijklmnopqrstuvwxyz";
    /// <summary>
    /// Paired with Letters by position, so it needs at least as many characters; a shorter string
    /// would make the lookup in Hide fail.
    /// </summary>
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
        // Without a host or an account id, the text and _fullUrl keep their previous values, and
        // the next enabling tries again.
        if (
            _hostController?.CurrentConnectData?.Host is not { PlatformHost: { } site }
            || _player.AccountId is not { } account
        )
            return;

        string encodedId = Hide(account);
        _fullUrl = string.Format(
            CultureInfo.InvariantCulture,
            SocialConst.REFFERAL_LINK,
            Uri.UnescapeDataString(site),
            encodedId
        );
        _textComponent.SetText(_fullUrl);
    }

    public void OnCopyClick()
    {
        Device.Clipboard = _fullUrl;
        _notificationController.ShowToast("notifications.copy_to_clipboard");
    }

    /// <summary>
    /// Replaces each letter of the account's id with another one, so that the link does not reveal the id.
    /// </summary>
    public static string Hide(string accountId) => string.Concat(accountId.ToLowerInvariant().Select(Hide));

    static char Hide(char letter)
    {
        int place = Letters.IndexOf(letter);
        // Characters outside Letters, such as the hyphens of an id, all become a hyphen, so the
        // length of the id stays the same.
        return place < 0 ? '-' : Hidden[place];
    }
}
