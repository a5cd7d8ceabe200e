namespace Korvo.UI.Window;

using Korvo.Audio;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>
/// Upgrades heroes, and lets the player slide from one hero to the next. The animation of an upgrade has two phases. The
/// second one starts when the first has finished and the server has replied.
/// </summary>
public abstract partial class BaseCharacterPopupView : BaseWindow, IHaveSounds
{
    [Authored("weaponState")]
    string _weaponAnimatorState;

    [Authored("upgradeState")]
    string _levelUpStateName;

    [Authored("swapSound")]
    EventReference _swapHeroSoundEvent;

    [Authored("effect")]
    ContentReference _fxAssetReference;

    [Authored("effectSound")]
    EventReference _fxSoundEvent;

    protected CacheDataController _cacheDataController;
    protected PlayerController _playerController;
    UnitStorage _unitStorage;
    ContextDataViewModel _contextViewModel;
    CharacterPopupLvlupFxHandler _lvlupFxHandler;

    /// <summary>The cache entry of the hero whose next values are requested; null while the popup is hidden.</summary>
    string _targetCacheName;
    bool IsHidden => _targetCacheName == null;

    /// <summary>Whether the first phase of the animation has finished, also when a level is raised.</summary>
    protected bool _isRarityFirstPhaseAnimationComplete;
    bool _isServerResponseReceived;

    /// <summary>
    /// True from the start of an upgrade until its second phase. A preview that arrives meanwhile is displayed later.
    /// </summary>
    bool _isContextUpdateLocked;
    bool _isRefused;

    [Inject]
    void Construct(CacheDataController cache, PlayerController playerController, UnitStorage unitStorage)
    {
        _cacheDataController = cache;
        _playerController = playerController;
        _unitStorage = unitStorage;
    }

    [Unused]
    public virtual EventReference[] GetEvents() => [_swapHeroSoundEvent, _fxSoundEvent];

    // ---- lifecycle ----

    protected override void Created()
    {
        base.Created();
        _contextViewModel = GetComponent<ContextDataViewModel>();
        foreach (var slot in _slots)
            slot.Figure.OnModelLoaded += () => slot.Play(_weaponAnimatorState);
    }

    protected override void Started()
    {
        base.Started();
        _lvlupFxHandler = new(_fxAssetReference, _fxSoundEvent, _slots.ConvertAll(slot => slot.Effect), _gameMessenger);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _lvlupFxHandler?.StopAllParticles();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _lvlupFxHandler?.DisableAll();
    }

    public override void PrepareShow()
    {
        ResetSlots();
        base.PrepareShow();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isContextUpdateLocked = false; // It may still be set, if the last reply was lost.
        UpdateNextCharacteristics();
        PlayShowAnimation();
    }

    /// <summary>Removes all previews, and selects the shown hero for the next screen.</summary>
    protected override void PrepareHide()
    {
        base.PrepareHide();
        // During a slide, this is already the hero who is coming.
        var selected = IsHidden ? CentreHero : _cacheDataController.GetData(_targetCacheName);
        _targetCacheName = null;
        foreach (var hero in _unitStorage.BattleUnits.OfType<PlayerUnit>())
            ClearPreview(hero);

        // The next screen reads this entry, which may belong to the left or right slot now.
        _cacheDataController.AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, selected);
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        PlayHideAnimation();
    }

    public override bool HandleBackButton() => IsSliding || base.HandleBackButton();

    // ---- preview of the next step ----

    protected virtual void UpdateNextCharacteristics()
    {
        _targetCacheName = CacheNames[GetIndex(Centre)];
        if (CentreHero is not { } hero)
            return;

        hero.ResetTempServerData();
        GetNextCharacteristics(hero);
    }

    /// <summary>
    /// Requests the hero's values after the next upgrade, for <see cref="OnDataReceived"/>. Does nothing if there is none.
    /// </summary>
    protected abstract void GetNextCharacteristics(PlayerUnit unit);

    protected void OnDataReceived(TryOnItemCallbackModel reply)
    {
        if (IsHidden)
            return;

        // Ignores the reply if the player has gone to another hero meanwhile.
        var hero = _cacheDataController.GetData(_targetCacheName) as PlayerUnit;
        if (hero == null || hero.Id != reply?.Unit?.Id)
            return;

        hero.NextLevelCharacteristicsContainer = hero.GetNextLevelCharacteristicsContainer(
            reply.Unit.CalculateParameters,
            IsNeedShowCompareValuesAsResultValues: true // shows the new values, not the current ones
        );
        hero.SetTempUnitData(reply.Unit);
        if (!_isContextUpdateLocked)
            _contextViewModel.ExecuteUpdate();
    }

    static void ClearPreview(PlayerUnit hero)
    {
        hero.NextLevelCharacteristicsContainer = null;
        hero.ResetTempServerData();
    }

    // ---- upgrade ----

    /// <param name="reachesCap">True if this is the last upgrade, after which the panel has its final form.</param>
    protected void Upgrade(Action<PlayerUnit, Action<bool>> send, bool reachesCap)
    {
        // Ignores a second tap, which would buy another upgrade.
        if (_isContextUpdateLocked || IsSliding || !CentreWidget)
            return;

        _isServerResponseReceived = false;
        _isRarityFirstPhaseAnimationComplete = false;
        _isContextUpdateLocked = true;
        send(CentreHero, OnServerResponseReceived);

        _lvlupFxHandler.Animate(GetIndex(Centre));
        if (reachesCap)
            CentreWidget.PlaySwapAnimation(OnFirstAnimationPhaseComplete);
        else
            CentreWidget.PlayFirstPhaseUpgradeAnimation(OnFirstAnimationPhaseComplete);
        GetSlot(Centre).Play(_levelUpStateName);
    }

    void OnFirstAnimationPhaseComplete()
    {
        _isRarityFirstPhaseAnimationComplete = true;
        TryContinueAnimation();
    }

    protected virtual void OnServerResponseReceived(bool isSuccess)
    {
        if (!IsHidden && !IsSliding)
            UpdateNextCharacteristics();
        _isServerResponseReceived = true;
        _isRefused = !isSuccess;
        TryContinueAnimation();
    }

    protected virtual void TryContinueAnimation()
    {
        bool canStartSecondPhase = _isRarityFirstPhaseAnimationComplete && _isServerResponseReceived;
        if (!IsAlive || !_isContextUpdateLocked || !canStartSecondPhase)
            return;

        _contextViewModel.ExecuteUpdate();
        _isContextUpdateLocked = false;
        // If the player has gone to another hero meanwhile, the second phase changes nothing in that hero's panel.
        if (CentreWidget.OrNull() is not { } widget)
            return;

        // The first phase may have shown the final panel already. A refused hero gets the normal one back.
        if (_isRefused)
            widget.ResetPanels();

        // After a success, the hero already has his new level or rarity.
        bool canBeUpgradedFurther = IsNeedPlayTwoStepsAnimation(CentreHero);
        if (canBeUpgradedFurther)
            widget.PlaySecondPhaseUpgradeAnimation();
        else
            widget.PlaySwapAnimationSecond();
        widget.ContextUpdated();
    }

    /// <summary>Whether the hero can be upgraded further. If not, his panel gets its final form.</summary>
    protected abstract bool IsNeedPlayTwoStepsAnimation(PlayerUnit unit);
}
