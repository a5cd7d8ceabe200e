namespace Korvo.UI.Window;

using Korvo.Audio;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>
/// Upgrades heroes, and lets the player slide from one hero to the next. Three slots take turns as the left, middle and
/// right hero, and each keeps its own entry in the cache. The animation of an upgrade has two phases. The second one
/// starts when the first has finished and the server has replied.
/// </summary>
public abstract class BaseCharacterPopupView : BaseWindow, IHaveSounds
{
    const int Left = 0;
    const int Centre = 1;
    const int Right = 2;
    const float FollowDelay = 0.2f;

    static readonly string[] CacheNames =
    [
        UIConst.SELECTED_UNIT_PREVIOUS_CACHE_NAME,
        UIConst.SELECTED_UNIT_CACHE_NAME,
        UIConst.SELECTED_UNIT_INCOMING_CACHE_NAME,
    ];

    [Authored]
    CanvasGroup _fadeCanvasGroup;

    [Authored("slots")]
    List<CharacterPopupSlot> _slots = [];

    [Authored("previous")]
    SceneObject _previousButton;

    [Authored("next")]
    SceneObject _nextButton;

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
    float _showHeroTime = 0.4f;

    protected CacheDataController _cacheDataController;
    protected PlayerController _playerController;
    UnitStorage _unitStorage;
    ContextDataViewModel _contextViewModel;
    CharacterPopupLvlupFxHandler _lvlupFxHandler;
    Sequence _animationSequence;

    /// <summary>How often the player has gone to the next hero, minus how often he has gone back.</summary>
    int _indexOffset;

    /// <summary>The cache entry of the hero whose next values are requested; null while the popup is hidden.</summary>
    string _targetCacheName;

    /// <summary>Whether the first phase of the animation has finished, also when a level is raised.</summary>
    protected bool _isRarityFirstPhaseAnimationComplete;
    bool _isServerResponseReceived;

    /// <summary>
    /// True from the start of an upgrade until its second phase. In the meantime, the displayed values do not change.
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

    protected PlayerUnit CentreHero => GetHero(Centre);
    protected BaseCharacterUpWidget CentreWidget => GetSlot(Centre).Widget;
    bool IsSliding => _animationSequence is { IsPlaying: true };

    int GetIndex(int position) => (position + _indexOffset % 3 + 3) % 3;

    CharacterPopupSlot GetSlot(int position) => _slots[GetIndex(position)];

    PlayerUnit GetHero(int position) => _cacheDataController.GetData(CacheNames[GetIndex(position)]) as PlayerUnit;

    BaseUnit GetNeighbour(BaseUnit hero, int side) =>
        side == Left ? _unitStorage.GetPreviousUnit(hero) : _unitStorage.GetNextUnit(hero);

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

    protected override void OnDisabled() => _lvlupFxHandler?.DisableAll();

    public override void PrepareShow()
    {
        _indexOffset = 0;
        ShowArrows(CentreHero);
        _cacheDataController.AddCacheData(CacheNames[Left], GetNeighbour(CentreHero, Left));
        _cacheDataController.AddCacheData(CacheNames[Right], GetNeighbour(CentreHero, Right));
        base.PrepareShow();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isContextUpdateLocked = false; // It may still be set, if the last reply was lost.
        UpdateNextCharacteristics();
        PlayShowAnimation();
    }

    /// <summary>Removes all previews, and selects the hero in the middle for the next screen.</summary>
    protected override void PrepareHide()
    {
        base.PrepareHide();
        _targetCacheName = null;
        foreach (var hero in _unitStorage.BattleUnits.OfType<PlayerUnit>())
            ClearPreview(hero);

        // The next screen reads this entry, which may belong to the left or right slot now.
        _cacheDataController.AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, CentreHero);
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        PlayHideAnimation();
    }

    public override bool HandleBackButton() => IsSliding || base.HandleBackButton();

    // ---- sliding ----

    public void PlayShowAnimation()
    {
        var sequence = RestartSequence();
        CentreWidget.OrNull()?.ResetPositions();
        _fadeCanvasGroup.Alpha = 1;

        // The hero slides from the right into the middle.
        GetSlot(Left).Place(side: -1);
        GetSlot(Centre).Place(side: 1);
        GetSlot(Right).Place(side: 1);
        GetSlot(Centre).Slide(sequence, side: 0, _showHeroTime, Ease.OutCubic, figureDelay: FollowDelay);
    }

    public void PlayHideAnimation()
    {
        var sequence = RestartSequence();
        GetSlot(Centre).Slide(sequence, side: -1, _showHeroTime, Ease.InCubic);
        sequence
            .Insert(0, _fadeCanvasGroup.FadeTo(0, _showHeroTime, Ease.OutSine))
            .OnComplete(() => _slots.ForEach(slot => slot.Figure.DestroyModel()));
    }

    /// <summary>Hides the arrows before the first and after the last hero.</summary>
    void ShowArrows(BaseUnit hero)
    {
        _previousButton.SetActive(GetNeighbour(hero, Left) != null);
        _nextButton.SetActive(GetNeighbour(hero, Right) != null);
    }

    public void SelectPreviousHero() => SwitchHero(Left);

    public void SelectNextHero() => SwitchHero(Right);

    /// <summary>Called when another hero starts to slide into the middle.</summary>
    protected virtual void OnHeroChanging() { }

    void SwitchHero(int side)
    {
        if (IsSliding || GetNeighbour(CentreHero, side) is not PlayerUnit coming)
            return;

        int direction = side - Centre;
        var slot = GetSlot(side);
        OnHeroChanging();
        ShowArrows(coming);
        ClearPreview(CentreHero);
        _targetCacheName = CacheNames[GetIndex(side)];
        GetNextCharacteristics(coming);
        slot.Play(_weaponAnimatorState);
        slot.Widget.OrNull()?.ResetPositions();

        // The part that is nearer to the middle moves first.
        var sequence = RestartSequence();
        slot.Slide(
            sequence,
            side: 0,
            _showHeroTime,
            Ease.OutCubic,
            panelDelay: side == Left ? FollowDelay : 0,
            figureDelay: side == Left ? 0 : FollowDelay
        );
        GetSlot(Centre).Slide(sequence, -direction, _showHeroTime, Ease.OutCubic);
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_swapHeroSoundEvent, delay: side == Left ? 0.1f : 0.3f));
        sequence.OnComplete(() =>
        {
            _indexOffset += direction; // From here on, the slots have their new positions.
            GetSlot(side).Place(direction);
            _cacheDataController.AddCacheData(CacheNames[GetIndex(side)], GetNeighbour(coming, side));
            _contextViewModel.ExecuteUpdate();
        });
    }

    Sequence RestartSequence()
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence().Unscaled().OwnedBy(this);
        return _animationSequence;
    }

    // ---- preview of the next step ----

    protected virtual void UpdateNextCharacteristics()
    {
        _targetCacheName = CacheNames[GetIndex(Centre)];
        if (CentreHero is not { } hero)
            return;

        hero.ResetTempServerData();
        GetNextCharacteristics(hero);
    }

    /// <summary>Requests the hero's values after the next upgrade, for <see cref="OnDataReceived"/>.</summary>
    protected abstract void GetNextCharacteristics(PlayerUnit unit);

    protected void OnDataReceived(TryOnItemCallbackModel reply)
    {
        bool isHidden = _targetCacheName == null;
        if (isHidden)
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
        bool isHidden = _targetCacheName == null;
        if (!isHidden && !IsSliding)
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
