namespace Korvo.Battle.BattleUnit.Messenger;

using Korvo.Engine;

/// <summary>An animation of the unit plays a sound that depends on the armour of its target.</summary>
public sealed class OwnUnitPlayEnemyArmorDependGroup(EventReference soundEvent) : IUnitSignal
{
    public readonly EventReference SoundEvent = soundEvent;
}
