/*
 * Listens to a unit's state and, at the first walk that passes the checks in StateChanged, raises
 * one signal with an empty event reference. Retarget takes over the group name of another
 * component of this type and then notifies the listeners of OnRetarget.
 */
namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Obsolete. Reacts to a unit's first step, but no longer plays a sound.</summary>
[Unused]
[Obsolete("The states of the animator play the sounds of moves.")]
public sealed class SoundOnFirstMove : Component, IRetargetComponent
{
    string audioGroup = "";
    bool _isSoundPlayed;
    IBattleUnit _unit;
    BattleMessenger _battleMessenger;

    public event Action OnRetarget;

    [Inject]
    public void Construct(IBattleUnit unit, BattleMessenger battleMessenger)
    {
        _unit = unit;
        _battleMessenger = battleMessenger;
        _unit.State.Subscribe(StateChanged);
    }

    public void StateChanged(UnitState state)
    {
        if (audioGroup == "" || state != UnitState.walk || _isSoundPlayed)
            return;

        EventReference noSound = new(); // The states of the animator play the sound instead.
        _battleMessenger.RaiseEvent(
            new PlayAudioGroupSignal(Transform, noSound, parameter: null, isTrackingEnabled: false)
        );
        // Nothing sets this back to false, not even Retarget, so a component raises its signal at
        // most once.
        _isSoundPlayed = true;
    }

    public void Retarget(Component other)
    {
        // The cast throws if the other component has a different type.
        audioGroup = ((SoundOnFirstMove)other).audioGroup;
        OnRetarget?.Invoke();
    }
}
