namespace Korvo.Battle.BattleUnit.Messenger;

using Korvo.Engine;

/// <summary>An animation of the unit plays a sound.</summary>
public sealed class OwnUnitPlaySoundGroup(EventReference soundEvent) : IUnitSignal
{
    public readonly EventReference SoundEvent = soundEvent;
}
