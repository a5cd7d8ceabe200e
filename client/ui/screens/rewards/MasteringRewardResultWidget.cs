/*
 * Leads through the states of a mastery or recipe reward and closes the screen after the last.
 * SetOutput sets the number of states and starts at the first. Each tap sinks the current object,
 * and ShowNextState then advances the index and calls ShowNextRewardState again, which goes back
 * when no state is left.
 */
namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Shows a new level of mastery or a new recipe. A tap shows the next state.</summary>
public sealed class MasteringRewardResultWidget : RisingRewardWidget
{
    public Action OnHideAnimationStarted;

    [Authored("states")]
    List<SceneObject> _rewardObjects = [];

    TransformsController _transformsController;
    int _maximumStates = 2;
    int _currentRewardState;

    [Inject]
    void Construct(TransformsController transformsController) => _transformsController = transformsController;

    public override bool IsNeedHandleBackButton => IsAnyStateLeft;
    bool IsAnyStateLeft => _currentRewardState < _maximumStates;

    /// <summary>
    /// The index must lie within the list, so ShowNextRewardState checks IsAnyStateLeft before it
    /// reads this.
    /// </summary>
    protected override SceneObject Stage => _rewardObjects[_currentRewardState];

    protected override void SetOutput(object obj)
    {
        if (obj is not (MasteringRewardData or NewRecipeSoftTutorRewardData))
            return;

        _maximumStates = 1;
        _currentRewardState = 0;
        if (obj is NewRecipeSoftTutorRewardData)
            return; // Its template always shows the only state.

        _nextStateButtonObject.OrNull()?.SetActive(true);
        foreach (var (index, state) in _rewardObjects.Index())
            state.SetActive(index == 0);
    }

    public override void ShowNextRewardState()
    {
        // Ignores taps during an animation. PlaySinkAnimation clears the component before its
        // callback, so the repeated call from ShowNextState passes. With one state, a tap at index
        // 0 sinks the object, the index becomes 1, and the screen closes.
        bool isMoving = _currentAnimationComponent && !IsIdle;
        if (isMoving)
            return;

        if (!IsAnyStateLeft)
        {
            GameEventMessage.SendBack(Object);
        }
        else if (Stage.GetComponentInChildren<BaseAnimationComponent>() is { } piece)
        {
            OnHideAnimationStarted?.Invoke();
            PlaySinkAnimation(piece, ShowNextState);
        }
        else
        {
            ShowNextState();
        }
    }

    void ShowNextState()
    {
        _currentRewardState++;
        ShowNextRewardState();
    }

    public RectTransform GetFlyingItemsTransform() =>
        _transformsController.GetTransform(
            new() { ViewName = nameof(RewardPopupView), ObjectName = "result_object_current_recipe_reward_icon" }
        );
}
