namespace Korvo.Battle.BattleUnit.Messenger;

using Korvo.Engine;

/// <summary>An animation of the unit plays a sound that depends on the unit's armour.</summary>
public sealed class OwnUnitPlayArmorDependGroup(EventReference soundEvent) : IUnitSignal
{
    public readonly EventReference SoundEvent = soundEvent;
}
