/*
 * Raises the sounds of an effect as signals on the battle messenger, so Construct must run before
 * PlayStart or PlayImpact has a sound to play. A null event reference means silence.
 */
namespace Korvo.Battle;

using Korvo.Audio;
using Korvo.Battle.Messenger;
using Korvo.Engine;

/// <summary>The sounds of an effect: when it begins and, if it flies, when it arrives.</summary>
public sealed class FxSoundsComponent : Component, IHaveSounds
{
    [Unused, Optional]
    Transform _targetTransform;

    [Authored("start")]
    EventReference _onStartSoundEvent;

    [Authored("hit")]
    EventReference _onHitSoundEvent;

    /// <summary>
    /// If true, PlayImpact sends the target's ID, and BattleAudio looks up that unit's armour; an
    /// ID without a unit gives a logged error instead of a sound. If false, the ID is ignored and
    /// the sound has no parameter.
    /// </summary>
    [Authored]
    bool _impactArmorDependencies = true;

    [Unused]
    bool _enableTrackingStartSound;
    BattleMessenger _battleMessenger;

    /// <summary>
    /// Both sounds use this transform, which is the component's own if no target is set.
    /// </summary>
    public Transform ProjectileTransform => _targetTransform.OrNull() ?? Transform;

    [Inject]
    public void Construct(BattleMessenger battleMessenger) => _battleMessenger = battleMessenger;

    [Unused]
    public EventReference[] GetEvents() => [_onStartSoundEvent, _onHitSoundEvent];

    public void PlayStart()
    {
        if (!_onStartSoundEvent.IsNull)
            Play(_onStartSoundEvent, _enableTrackingStartSound);
    }

    public void PlayImpact(string targetId)
    {
        if (_onHitSoundEvent.IsNull)
            return;

        if (_impactArmorDependencies)
        {
            _battleMessenger.RaiseEvent(
                new PlayAudioGroupArmorDependenciesSignal(ProjectileTransform, targetId, _onHitSoundEvent)
            );
        }
        else
        {
            Play(_onHitSoundEvent, isTracking: false);
        }
    }

    void Play(EventReference sound, bool isTracking) =>
        _battleMessenger.RaiseEvent(new PlayAudioGroupSignal(ProjectileTransform, sound, parameter: null, isTracking));
}
