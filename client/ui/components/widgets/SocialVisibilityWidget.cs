namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;
using static Korvo.Const.GameEvents;

/// <summary>
/// Shows one of two buttons for a reward in the city: for linking an account, or for following the game on social
/// media.
/// </summary>
public sealed class SocialVisibilityWidget : Component
{
    [Authored("account")]
    SceneObject _platformAuthWidget;

    [Authored("links")]
    SceneObject _socialSubscriptionsWidget;

    /// <summary>
    /// If the player can still do both, this is the probability that he sees the button for social media.
    /// </summary>
    [Authored("share")]
    float randomBoundary;
    PlayerAccountInfo _accountInfo;
    SocialMediaStorage _socialMedia;
    UIMessenger _uiMessenger;
    IDisposable _subscription;

    [Inject]
    void Construct(PlayerAccountInfo accountInfo, SocialMediaStorage socialMedia, UIMessenger uiMessenger)
    {
        _accountInfo = accountInfo;
        _socialMedia = socialMedia;
        _uiMessenger = uiMessenger;
    }

    protected override void OnEnabled()
    {
        _subscription = _uiMessenger.Subscribe(PLAYER_DATA_UPDATED, _ => CheckVisibility());
        CheckVisibility();
    }

    protected override void OnDisabled() => _subscription?.Dispose();

    protected override void Destroyed() => _subscription?.Dispose();

    void CheckVisibility()
    {
        bool isFollowed = _socialMedia.TotalAvailableRewardCount == 0;
        bool isLinked = _accountInfo.IsRewardedPlatformAuth.Value;

        // If the player has one reward, the button for the other one is shown. If he has both, both buttons are shown.
        bool showsAccountButton = isFollowed;
        bool showsMediaButton = isLinked;
        if (!isFollowed && !isLinked)
        {
            showsMediaButton = GameRandom.Source.NextSingle() < randomBoundary;
            showsAccountButton = !showsMediaButton;
        }
        _platformAuthWidget.SetActive(showsAccountButton);
        _socialSubscriptionsWidget.SetActive(showsMediaButton);
    }
}
