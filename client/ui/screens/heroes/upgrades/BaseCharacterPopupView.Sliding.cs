namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;

// Slides from one hero to the next. Three slots take turns as the left, middle and right hero, and each keeps its own
// entry in the cache.
public abstract partial class BaseCharacterPopupView
{
    // The positions of the slots.
    const int Left = 0;
    const int Centre = 1;
    const int Right = 2;

    /// <summary>How much later the part follows that is farther from the middle.</summary>
    const float FollowDelay = 0.2f;

    /// <summary>
    /// The cache entry of each slot. The names describe the first positions of the slots: after a step, the hero in the
    /// middle is in another entry.
    /// </summary>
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
    float _showHeroTime = 0.4f;
    Sequence _animationSequence;

    /// <summary>How often the player has gone to the next hero, minus how often he has gone back.</summary>
    int _indexOffset;

    protected PlayerUnit CentreHero => GetHero(Centre);
    protected BaseCharacterUpWidget CentreWidget => GetSlot(Centre).Widget;
    bool IsSliding => _animationSequence is { IsPlaying: true };

    int GetIndex(int position) => (position + _indexOffset % 3 + 3) % 3;

    CharacterPopupSlot GetSlot(int position) => _slots[GetIndex(position)];

    PlayerUnit GetHero(int position) => _cacheDataController.GetData(CacheNames[GetIndex(position)]) as PlayerUnit;

    BaseUnit GetNeighbour(BaseUnit hero, int position) =>
        position == Left ? _unitStorage.GetPreviousUnit(hero) : _unitStorage.GetNextUnit(hero);

    /// <summary>Puts the selected hero into the middle, and his neighbours beside him.</summary>
    void ResetSlots()
    {
        _indexOffset = 0;
        ShowArrows(CentreHero);
        _cacheDataController.AddCacheData(CacheNames[Left], GetNeighbour(CentreHero, Left));
        _cacheDataController.AddCacheData(CacheNames[Right], GetNeighbour(CentreHero, Right));
    }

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

    /// <param name="position">The position of the hero who slides into the middle.</param>
    void SwitchHero(int position)
    {
        if (IsSliding || GetNeighbour(CentreHero, position) is not PlayerUnit coming)
            return;

        OnHeroChanging();
        ShowArrows(coming);
        ClearPreview(CentreHero);
        _targetCacheName = CacheNames[GetIndex(position)];
        GetNextCharacteristics(coming);
        SlideIn(position).OnComplete(() => CompleteStep(position, coming));
    }

    Sequence SlideIn(int position)
    {
        var slot = GetSlot(position);
        slot.Play(_weaponAnimatorState);
        slot.Widget.OrNull()?.ResetPositions();

        // The part that is nearer to the middle moves first.
        var sequence = RestartSequence();
        slot.Slide(
            sequence,
            side: 0,
            _showHeroTime,
            Ease.OutCubic,
            panelDelay: position == Left ? FollowDelay : 0,
            figureDelay: position == Left ? 0 : FollowDelay
        );
        GetSlot(Centre).Slide(sequence, side: Centre - position, _showHeroTime, Ease.OutCubic);
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_swapHeroSoundEvent, delay: position == Left ? 0.1f : 0.3f));
        return sequence;
    }

    /// <summary>Makes the new hero the one in the middle. The third slot shows the next hero on his side.</summary>
    void CompleteStep(int position, PlayerUnit coming)
    {
        int side = position - Centre;
        _indexOffset += side;
        GetSlot(position).Place(side);
        _cacheDataController.AddCacheData(CacheNames[GetIndex(position)], GetNeighbour(coming, position));
        _contextViewModel.ExecuteUpdate();
    }

    Sequence RestartSequence()
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence().Unscaled().OwnedBy(this);
        return _animationSequence;
    }
}
