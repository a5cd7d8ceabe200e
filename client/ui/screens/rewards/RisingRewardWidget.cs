namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// The base of rewards with an object in the middle, which rises when the list has created it, and sinks before the
/// screen closes.
/// </summary>
public abstract class RisingRewardWidget : AbstractDataView
{
    [Authored("holder")]
    protected RectTransform _rewardContainerTransform;

    [Authored("next"), Optional]
    protected SceneObject _nextStateButtonObject;

    /// <summary>The list that creates the object in the middle.</summary>
    [Authored("list")]
    AbstractPrefabSpawnerDataView _upgradeSpawner;

    protected BaseAnimationComponent _currentAnimationComponent;

    // Whether the object exists already. The list reports its completion again after every update of the data.
    bool _isSpawned;

    /// <summary>Whether the back button acts like a tap, instead of closing the screen at once.</summary>
    public virtual bool IsNeedHandleBackButton => false;
    protected virtual SceneObject Stage => _rewardContainerTransform.Object;
    protected bool IsIdle => _currentAnimationComponent && !_currentAnimationComponent.IsAnimationInProcess();

    protected override void Created()
    {
        _upgradeSpawner.OnCompleteUpdate += OnListComplete;
        base.Created();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _upgradeSpawner.OnCompleteUpdate -= OnListComplete;
    }

    void OnListComplete()
    {
        if (!_isSpawned)
            OnUpgradeSpawned();
        _isSpawned = true;
    }

    protected virtual void OnUpgradeSpawned()
    {
        _currentAnimationComponent = Stage.GetComponentInChildren<BaseAnimationComponent>();
        _currentAnimationComponent?.PlayShowAnimation();
    }

    /// <summary>Does nothing here, because the list shows the reward.</summary>
    protected override void SetOutput(object obj) { }

    /// <summary>Called for a tap. Closes the screen, unless the object in the middle is still moving.</summary>
    public virtual void ShowNextRewardState()
    {
        if (IsIdle)
            PlaySinkAnimation(_currentAnimationComponent, () => GameEventMessage.SendBack(Object));
    }

    [Unused]
    public void DisableNextStateButton() => _nextStateButtonObject.OrNull()?.SetActive(false);

    protected void PlaySinkAnimation(BaseAnimationComponent piece, Action then) =>
        piece.PlayHideAnimation(() =>
        {
            _currentAnimationComponent = null;
            // Does nothing if the player has used the back button meanwhile.
            if (IsAlive && _viewModel.IsDataViewModelActivated)
                then();
        });
}
