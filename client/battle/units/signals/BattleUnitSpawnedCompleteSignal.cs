namespace Korvo.Battle.Messenger;

using Korvo.Battle.BattleUnit;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>A unit's model has loaded and is on the field.</summary>
public sealed class BattleUnitSpawnedCompleteSignal(
    IBattleUnit battleUnit,
    ContentReference[] spawnEffects,
    DummyLoader dummyLoader
) : IBattleSignal
{
    public readonly IBattleUnit BattleUnit = battleUnit;
    public readonly ContentReference[] SpawnEffects = spawnEffects;
    public readonly DummyLoader DummyLoader = dummyLoader;
}
