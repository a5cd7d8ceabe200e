namespace Korvo.Battle.BattleUnit;

using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Engine;

/// <summary>Plays a sound once each time that the animator enters this state. Outside a battle it is silent.</summary>
public sealed class AnimatorSoundEvent : StateBehaviour
{
    public enum EventType
    {
        Standard,
        EnemyArmorDepend,
        SelfArmorDepend,
    }

    public EventReference SoundEvent;

    /// <summary>The point in the clip at which the sound starts, from 0 to 1.</summary>
    float _whenToStartSound;

    EventType _eventType;
    bool _soundPlayed;
    UnitMessenger _unitMessenger;

    [Inject]
    public void Construct(UnitMessenger unitMessenger) => _unitMessenger = unitMessenger;

    public override void OnEnter(Animator animator) => _soundPlayed = false;

    public override void OnFrame(Animator animator)
    {
        if (_soundPlayed || animator.NormalizedTime % 1 <= _whenToStartSound)
            return;
        _soundPlayed = true;
        switch (_eventType)
        {
            case EventType.Standard:
                _unitMessenger?.RaiseEvent(new OwnUnitPlaySoundGroup(SoundEvent));
                break;
            case EventType.EnemyArmorDepend:
                _unitMessenger?.RaiseEvent(new OwnUnitPlayEnemyArmorDependGroup(SoundEvent));
                break;
            case EventType.SelfArmorDepend:
                _unitMessenger?.RaiseEvent(new OwnUnitPlayArmorDependGroup(SoundEvent));
                break;
        }
    }
}
