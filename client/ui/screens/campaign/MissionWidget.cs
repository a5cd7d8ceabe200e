/*
 * Lets each marker decide for itself whether it is the selected one. On MISSION_SHOWED every
 * marker compares its mission with the one in the cache, so a single event selects the new marker
 * and deselects the old one; the cache must therefore be filled before the event is raised.
 * MISSION_WINDOW_HIDE deselects them all. The shake is independent of this and runs from OnEnabled
 * to OnDisabled.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.GrindBattles;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The marker of a mission on the map. The selected marker looks different and is in front of the others. A mission
/// that can be fought shakes its marker now and then.
/// </summary>
public sealed class MissionWidget : Component
{
    const float SwitchTime = 0.25f;
    const float SwellTime = 0.4f;
    const float TurnTime = 0.1f;
    /// <summary>
    /// Growing and shrinking take 0.4 seconds each and the five turns 0.1 each, together 1.3
    /// seconds.
    /// </summary>
    const float ShakeTime = 2 * SwellTime + 5 * TurnTime;

    [Authored("plain")]
    CanvasGroup _baseGroup;

    [Authored("selected")]
    CanvasGroup _selectedGroup;

    [Authored("shakes"), Optional]
    RectTransform _activeMissionAnimation;

    /// <summary>
    /// Seconds from one shake to the next, including the shake itself. At 4, the marker rests for
    /// 2.7 seconds and shakes for 1.3, so the value must not be below 1.3.
    /// </summary>
    [Authored("period")]
    float _animatePeriod = 4;

    [Authored("model")]
    SubDataViewModel _subDataVM;

    UIMessenger _uiMessenger;
    CacheDataController _cache;
    GrindBattlesStorage _grindBattles;
    Sequence _animationSequence;
    Sequence _tremorAnimationSequence;
    bool _isSelected;
    /// <summary>
    /// The place among the siblings to go back to, or -1 if the marker has not been moved to the
    /// front.
    /// </summary>
    int _siblingIndex = -1;

    [Inject]
    void Construct(UIMessenger uiMessenger, CacheDataController cache, GrindBattlesStorage grindBattles)
    {
        _uiMessenger = uiMessenger;
        _cache = cache;
        _grindBattles = grindBattles;
        uiMessenger.Subscribe(MISSION_SHOWED, OnMissionShowed).AddTo(Object);
        uiMessenger.Subscribe(MISSION_WINDOW_HIDE, _ => Deselect()).AddTo(Object);
    }

    /// <summary>
    /// Null while the view model holds no mission; such a marker is never selected.
    /// </summary>
    BaseMission Mission => _subDataVM.Object as BaseMission;

    // Creates a single endless animation, because a new one for every shake would waste memory.
    protected override void OnEnabled()
    {
        if (_activeMissionAnimation.OrNull() is not { } target)
            return;
        // OnDisabled can stop a shake halfway, so the marker is first put back to its normal size
        // and angle.
        target.LocalScale = Vector3.One;
        target.LocalEuler = default;
        var shake = new Sequence()
            .AppendDelay(_animatePeriod - ShakeTime)
            .Append(target.ScaleTo(1.1f, SwellTime, Ease.OutSine));
        // The final 0 turns the marker upright again, so that the next round of the loop starts
        // straight.
        foreach (int degrees in (int[])[5, -5, 5, -5, 0])
            shake.Append(target.RotateTo(new(0, 0, degrees), TurnTime, Ease.Linear));
        _tremorAnimationSequence = shake
            .Append(target.ScaleTo(1, SwellTime, Ease.InSine))
            .Loop()
            .Unscaled()
            .OwnedBy(this);
    }

    protected override void OnDisabled() => _tremorAnimationSequence?.Kill();

    public void OnSelectGrindMission()
    {
        // Set before the event, so that the listeners already find the new expedition.
        _grindBattles.SetCurrentGrind(Mission, forceSetMission: false);
        _uiMessenger.Raise(MISSION_SHOWED);
    }

    void OnMissionShowed(UIMessage message)
    {
        string selectedId = _cache.GetData<BaseMission>(UIConst.SELECTED_CAMPAIGN_MISSION_CACHE_NAME)?.ID;
        var own = Mission;
        // An expedition has one marker for all its missions.
        bool isSelected =
            own != null
            && (own.ID == selectedId || own is GrindMission && _grindBattles.InOneGrind(own.ID, selectedId));
        if (!isSelected)
        {
            Deselect();
            return;
        }

        ChangeNameVisible(isVisible: true);
        _siblingIndex = Transform.SiblingIndex;
        // The last sibling is drawn in front. Among 8 children that is index 7.
        Transform.SiblingIndex = Transform.Parent.ChildCount - 1;
        _uiMessenger.Raise(MISSION_WINDOW_SHOWED);
    }

    void Deselect()
    {
        ChangeNameVisible(isVisible: false);
        // Deselect also reaches markers that were never selected. They have -1 here and keep their
        // place.
        if (_siblingIndex >= 0)
            Transform.SiblingIndex = _siblingIndex;
        _siblingIndex = -1;
    }

    void ChangeNameVisible(bool isVisible)
    {
        // Most calls change nothing, since each event reaches all markers. Without this check they
        // would all start a new fade.
        if (_isSelected == isVisible)
            return;
        _isSelected = isVisible;
        _animationSequence?.Kill();
        _animationSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Insert(0, _baseGroup.FadeTo(isVisible ? 0 : 1, SwitchTime, Ease.Linear))
            .Insert(0, _selectedGroup.FadeTo(isVisible ? 1 : 0, SwitchTime, Ease.Linear));
    }
}
