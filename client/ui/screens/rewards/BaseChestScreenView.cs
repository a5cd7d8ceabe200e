namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Rewards;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The base of all screens that open a chest, and then show its rewards and the buttons.</summary>
public abstract class BaseChestScreenView : BaseWindow
{
    const float RevealDelay = 1.2f;
    const float FadeTime = 0.25f;

    [Authored("chest"), Optional]
    protected Chest3DWidget _chestController;

    [Authored("buttons")]
    protected CanvasGroup _buttonGroup;

    [Authored("rewards")]
    CanvasGroup _rewardCanvasGroup;

    [Authored("fly")]
    FlyItemComponent _flyComponent;

    protected RewardModel _rewardModel;

    bool _isBackButtonLocked;
    IDisposable _waitTimer;
    IDisposable _opening;

    [Inject]
    void ConstructChest(RewardModel rewardModel) => _rewardModel = rewardModel;

    /// <summary>Whether the screen shows the first reward of the queue, which continues when it closes.</summary>
    protected virtual bool IsInRewardQueue => true;

    /// <summary>
    /// Whether the chest is still loading. The derived class calls <see cref="Open"/> when it has loaded, or failed.
    /// </summary>
    protected virtual bool IsWaitingForChest => false;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _rewardCanvasGroup.Alpha = 0;
        _chestController.OrNull()?.ShowChest();
    }

    protected override void ShowAnimationComplete()
    {
        _isBackButtonLocked = true;
        base.ShowAnimationComplete();
        bool isStillVisible = _viewState == ViewState.Visible;
        if (!IsWaitingForChest && isStillVisible)
            Open();
    }

    /// <summary>Opens the chest. Without a chest, the rewards and buttons appear at once.</summary>
    protected void Open()
    {
        if (_chestController)
        {
            _opening = _chestController.PlayChest(ShowButtons);
            _waitTimer = Clock.After(RevealDelay, RevealRewards, this, unscaled: true);
            return;
        }

        RevealRewards();
        ShowButtons();
    }

    void RevealRewards()
    {
        _isBackButtonLocked = false;
        _rewardCanvasGroup.FadeTo(1, FadeTime).Unscaled();
        foreach (var tile in _rewardCanvasGroup.Object.GetComponentsInChildren<PopIn>())
            tile.Play();
    }

    /// <summary>Windows that are not destroyed when they hide must deactivate the buttons in PrepareShow.</summary>
    void ShowButtons() => _buttonGroup.Object.SetActive(true);

    protected override void PrepareHide()
    {
        base.PrepareHide();
        CancelAnimation();
        _chestController.OrNull()?.HideChest();
        FlyRewards(_flyComponent, _rewardCanvasGroup.Object.GetComponentInChildren<PrefabsDataView>()?.Transform);
    }

    /// <param name="icons">The parent of the icons from which the rewards fly.</param>
    protected virtual void FlyRewards(FlyItemComponent fly, Transform icons) =>
        fly.FlyEachFrom(icons, _rewardModel.CurrentReward);

    protected override void Destroyed()
    {
        CancelAnimation();
        base.Destroyed();
        // The window was destroyed together with its scene. Continues the queue, which would wait for it forever.
        if (IsInRewardQueue && _viewState != ViewState.Hidden)
            Clock.NextFrame(() => Raise(REWARDS_COLLECTED));
    }

    void CancelAnimation()
    {
        _waitTimer?.Dispose();
        _opening?.Dispose();
    }

    public override bool HandleBackButton() => _isBackButtonLocked || base.HandleBackButton();
}
