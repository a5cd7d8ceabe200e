namespace Korvo.Battle.BattleUnit.Messenger;

using Korvo.Engine;

/// <summary>A move of the unit makes a sound that depends on what its target wears.</summary>
public sealed class OwnUnitPlayEnemyArmorDependGroup(EventReference soundEvent) : IUnitSignal
{
    public readonly EventReference SoundEvent = soundEvent;
}
