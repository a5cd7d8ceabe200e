/*
 * Starts a client with a saved game, brings it into a fight and then replaces the server as the
 * source of the battle's state. Derived tests edit the entities, and PlaySnapshot sends a copy of
 * them to the client's model and lets some frames pass. The results are read from the shown units
 * or from signals on the bus. An edit therefore has no effect on the screen until the next
 * snapshot is played.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Workshop;

/// <summary>
/// A fight in the real arena, whose snapshots come from the test instead of the server. A toadstool and an imp face
/// each other.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public abstract class ScriptedBattleFixture : IDisposable
{
    protected const string Toad = "toadstool";
    protected const string Imp = "imp";

    /// <summary>Eight heroes and eight monsters.</summary>
    protected const int UnitCount = 16;

    /// <summary>
    /// Owned by the fixture and disposed of after each test.
    /// </summary>
    protected readonly ClientServerPair _pair;
    protected readonly SampleBattle _battle;
    /// <summary>
    /// The script's own state of the field. Each snapshot carries the whole list, so a unit leaves
    /// the fight by being removed from here.
    /// </summary>
    protected readonly List<BattleEntity> _entities = [];
    protected BattleStatus _status = BattleStatus.Update;

    protected ScriptedBattleFixture(bool isDrawn = false)
    {
        _pair = new(isDrawn: isDrawn);
        // The save has to be loaded before StartGame is called in the next line.
        SavedGame.Get("late").Load(_pair);
        _battle = new SampleBattle(_pair.StartGame()).StartFight();
        // From here on, the server's battle events must not interfere with the snapshots of the
        // test.
        _battle.GetService<BattleEventsController>().Dispose();
        _entities.AddRange(Model.AllEntities);
        // Lines up the monsters in column 11, in rows 0, 1, 2 and so on. The toadstool and the imp
        // are moved out again below, so the order matters.
        foreach (var (row, entity) in _entities.Where(entity => entity.IsMonster).Index())
            entity.Position = new(11, row);
        FindEntity(Toad).Position = new(5, 3);
        FindEntity(Imp).Position = new(6, 3);
        // Makes the new places the current state, then plays three snapshots, or 15 frames, before
        // the test begins.
        Model.RefreshCurrentStates(CreateSnapshot());
        PlaySnapshots(3);
    }

    protected RemoteBattleModel Model => _battle.GetService<RemoteBattleModel>();

    protected BattleMessenger Bus => _battle.GetService<BattleMessenger>();

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Finds the script's entity, or null. What the client shows for it comes from GetUnit.
    /// </summary>
    protected BattleEntity FindEntity(string id) => _entities.Find(entity => entity.Id == id);

    protected IBattleUnit GetUnit(string id) => _battle.GetService<UnitsInBattle>().GetUnitById(id);

    protected string GetAnimationState(string id) => GetUnit(id).BodyNode.GetComponent<Animator>().State.Name;

    /// <summary>
    /// The pattern "is var" matches anything and merely names the result, so the default is never
    /// used.
    /// </summary>
    protected Vector2 GetCell(string id) =>
        _battle.GetService<WorldGrid>().GetCellPosition(GetUnit(id).Position) is var cell
            ? new(cell.X, cell.Y)
            : default;

    /// <summary>
    /// The entities are copied, so that later edits do not reach into a snapshot already handed
    /// over.
    /// </summary>
    protected BattleUpdateModel CreateSnapshot() =>
        new()
        {
            status = _status,
            entities = Json.Copy(_entities),
            cast = [],
            fire = [],
            MaxStep = 1,
        };

    /// <summary>Plays one snapshot, and the tenth of a second that follows it.</summary>
    protected void PlaySnapshot(BattleCastModel cast = null, BattleFireModel fire = null, int frames = 5)
    {
        // A cast or a hit is part of this one snapshot only, while changes to the entities last.
        var snapshot = CreateSnapshot();
        snapshot.cast = cast == null ? [] : [cast];
        snapshot.fire = fire == null ? [] : [fire];
        Model.Update(snapshot);
        _pair.Step(frames);
    }

    protected void PlaySnapshots(int count)
    {
        for (int i = 0; i < count; i++)
            PlaySnapshot();
    }

    /// <summary>Creates an attack of the toadstool on the imp.</summary>
    protected static BattleCastModel CreateCast(int remainingSteps, string ability = "melee") =>
        new()
        {
            uid = "blow",
            visualId = ability,
            ownerId = Toad,
            targetId = Imp,
            castUpdates = remainingSteps,
            remainCastUpdates = remainingSteps,
        };

    /// <summary>Creates a hit on the imp, and subtracts its damage from his health.</summary>
    protected BattleFireModel CreateHit(BattleAttackTarget hit, string uid = "tick", string ability = "thorns")
    {
        hit.Target = Imp;
        // The health falls when the hit is created, not when it is played. Create each hit once
        // and play it in the next snapshot.
        FindEntity(Imp).Health += hit.Heal - hit.Damage - hit.DamageMagic;
        return new()
        {
            uid = uid,
            spellVisualId = ability,
            ownerId = Toad,
            targetId = Imp,
            dmgs = [hit],
        };
    }

    /// <summary>Creates a hit of an attack that was cast before.</summary>
    protected BattleFireModel CreateHit(BattleAttackTarget hit, BattleCastModel attack) =>
        CreateHit(hit, attack.uid, attack.visualId);

    /// <summary>
    /// The list keeps growing while the test runs, but misses signals raised before this call.
    /// </summary>
    protected List<T> RecordSignals<T>()
        where T : IBattleSignal
    {
        List<T> signals = [];
        Bus.Subscribe<T>(signals.Add);
        return signals;
    }
}
