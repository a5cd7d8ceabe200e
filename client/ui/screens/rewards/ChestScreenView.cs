namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Rewards;

/// <summary>Opens the chest of the current reward.</summary>
public sealed class ChestScreenView : BaseChestScreenView
{
    /// <summary>The message for chests whose configuration names no other screen.</summary>
    public const string OpenMessage = "ShowChestScreen";

    /// <summary>Seconds after which the rewards are shown without the chest, if it has not loaded.</summary>
    const float ChestTimeout = 5;

    [Authored("uiPlace"), Optional]
    RectTransform _uiContainer;

    [Authored("chestPlace"), Optional]
    RectTransform _chestContainer;

    /// <summary>If true, the chest and the rewards are part of the template, and nothing is loaded.</summary>
    [Unused]
    bool _isPreloaded;

    BaseUIPrefabLoadLogic _chestLoader;
    BaseUIPrefabLoadLogic _uiLoader;
    IDisposable _chestTimeout;

    protected override bool IsWaitingForChest => _chestTimeout != null;

    protected override void Created()
    {
        base.Created();
        if (_isPreloaded)
            return;
        _uiLoader = new(_uiContainer, onLoadComplete: null, isNeedResetRotation: false);
        _chestLoader = new(_chestContainer, OnChestLoaded, isNeedResetRotation: false)
        {
            OnFailed = () => OnChestLoaded(chest: null),
        };
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _buttonGroup.Object.SetActive(false);
        if (_isPreloaded || _rewardModel.CurrentReward is not ChestRewardData chest)
            return;

        _chestTimeout = Clock.After(ChestTimeout, () => OnChestLoaded(chest: null), this, unscaled: true);
        _uiLoader.Set(chest.UIAsset);
        _chestLoader.Set(chest.ChestAsset);
    }

    /// <param name="chest">Null if it could not be loaded, or not in time.</param>
    void OnChestLoaded(SceneObject chest)
    {
        StopWaiting();
        if (!chest)
            _chestLoader.Clear();

        _chestController = chest?.GetComponentInChildren<Chest3DWidget>();
        if (_viewState is ViewState.Showing or ViewState.Visible)
            _chestController?.ShowChest();
        if (_viewState == ViewState.Visible)
            Open();
    }

    protected override void HideAnimationComplete()
    {
        Release();
        base.HideAnimationComplete();
    }

    protected override void Destroyed()
    {
        Release();
        base.Destroyed();
    }

    void Release()
    {
        StopWaiting();
        _uiLoader?.Clear();
        _chestLoader?.Clear();
    }

    void StopWaiting()
    {
        _chestTimeout?.Dispose();
        _chestTimeout = null;
    }
}
