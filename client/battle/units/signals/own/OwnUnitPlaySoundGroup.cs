namespace Korvo.Battle.BattleUnit.Messenger;

using Korvo.Engine;

/// <summary>A move of the unit makes a sound.</summary>
public sealed class OwnUnitPlaySoundGroup(EventReference soundEvent) : IUnitSignal
{
    public readonly EventReference SoundEvent = soundEvent;
}
