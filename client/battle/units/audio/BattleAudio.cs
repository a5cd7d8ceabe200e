/*
 * Subscribes to two battle signals in the constructor and raises both on the game messenger as the
 * same kind of signal. A plain sound passes through with its fields unchanged. A sound that
 * depends on armour first needs the unit that was hit, whose armour type becomes a parameter of
 * the sound.
 */
namespace Korvo.Battle;

using Korvo.Audio;
using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Logging;

/// <summary>Forwards the sound signals of a battle to the audio system of the game.</summary>
public sealed class BattleAudio
{
    /// <summary>
    /// GetImpactParameter uses the enum's numeric value as the index. GetNames sorts by value, so
    /// the two agree only while the values run from 0 without gaps or duplicates.
    /// </summary>
    static readonly PlayParameter[] Impacts = Array.ConvertAll(
        Enum.GetNames<ArmorAudioType>(),
        name => new PlayParameter("Impact", name)
    );

    readonly UnitsInBattle _units;
    readonly GameMessenger _gameMessenger;

    public BattleAudio(BattleMessenger battleMessenger, UnitsInBattle units, GameMessenger gameMessenger)
    {
        _units = units;
        _gameMessenger = gameMessenger;
        battleMessenger.Subscribe<PlayAudioGroupSignal>(PlayAudioGroup);
        battleMessenger.Subscribe<PlayAudioGroupArmorDependenciesSignal>(PlayAudioGroupWithArmorDependency);
    }

    /// <summary>The parameter that selects the version of a sound for this armour.</summary>
    public static PlayParameter GetImpactParameter(ArmorAudioType armour) => Impacts[(int)armour];

    void PlayAudioGroup(PlayAudioGroupSignal signal) =>
        _gameMessenger.RaiseEvent(
            new PlayAudioEventOnTransformSignal(
                signal.EventReference,
                signal.Transform,
                signal.Parameter,
                signal.IsTrackingEnabled
            )
        );

    void PlayAudioGroupWithArmorDependency(PlayAudioGroupArmorDependenciesSignal signal)
    {
        // An ID without a unit is only logged, and no sound is raised.
        if (_units.GetUnitById(signal.HeroId) is { } unit)
        {
            var impact = GetImpactParameter(unit.UnitAudioType);
            PlayAudioGroup(new(signal.Transform, signal.EventReference, impact, isTrackingEnabled: false));
        }
        else
        {
            VantorLog.LogError(LogCategory.BATTLE, "Try to play sound on unknown hero " + signal.HeroId);
        }
    }
}
