namespace Korvo.Battle.BattleUnit.Messenger;

using Korvo.Engine;

/// <summary>A move of the unit makes a sound that depends on what it wears.</summary>
public sealed class OwnUnitPlayArmorDependGroup(EventReference soundEvent) : IUnitSignal
{
    public readonly EventReference SoundEvent = soundEvent;
}
