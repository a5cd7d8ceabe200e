/*
 * Prepares a real client in a running fight whose further course is dictated by the derived test.
 * The constructor loads a save, starts the fight, cuts off the server's battle events and arranges
 * the units. A test then changes the entities in the field and calls Step, which hands a copy to
 * the model and runs the client for some frames. Unit, MoveOf and CellOf read what the client made
 * of it, and Heard collects the signals.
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
[Collection(nameof(OneClient))]
public abstract class ScriptedFight : IDisposable
{
    protected const string Toad = "toadstool";
    protected const string Imp = "imp";

    /// <summary>
    /// Disposing of this pair is the only cleanup after a test.
    /// </summary>
    protected readonly ClientServerPair _pair;
    protected readonly SampleBattle _sparring;
    /// <summary>
    /// What the next snapshot will say about the units. Edits stay in force for later snapshots,
    /// and a removed entity is missing from them.
    /// </summary>
    protected readonly List<BattleEntity> _field = [];
    /// <summary>
    /// Sent with each snapshot, so a test can end the fight by changing it before a step.
    /// </summary>
    protected BattleStatus _status = BattleStatus.Update;

    protected ScriptedFight(bool isDrawn = false)
    {
        _pair = new(isDrawn: isDrawn);
        SavedGame.Get("late").Load(_pair);
        _sparring = new SampleBattle(_pair.StartGame()).StartFight();
        // Done before the entities are taken over, so that the server's battle events no longer
        // compete with the script.
        _sparring.Get<BattleEventsController>().Dispose();
        _field.AddRange(Model.AllEntities);
        // The monsters are numbered from 0 and get one row each in column 11, away from the duel.
        foreach (var (row, entity) in _field.Where(entity => entity.IsMonster).Index())
            entity.Position = new(11, row);
        // These two lines must follow the loop, which has also moved these two. They end up in
        // neighbouring cells of row 3.
        Entity(Toad).Position = new(5, 3);
        Entity(Imp).Position = new(6, 3);
        Model.RefreshCurrentStates(Snapshot());
        Steps(3);
    }

    protected RemoteBattleModel Model => _sparring.Get<RemoteBattleModel>();

    protected BattleMessenger Bus => _sparring.Get<BattleMessenger>();

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Gives null for an unknown id, for instance after the entity was removed from the field.
    /// </summary>
    protected BattleEntity Entity(string id) => _field.Find(entity => entity.Id == id);

    protected IBattleUnit Unit(string id) => _sparring.Get<UnitsInBattle>().GetUnitById(id);

    protected string MoveOf(string id) => Unit(id).BodyNode.GetComponent<Animator>().State.Name;

    /// <summary>
    /// Converts the unit's world position, so it tells where the unit is shown and not where the
    /// script has put it.
    /// </summary>
    protected Vector2 CellOf(string id) =>
        _sparring.Get<WorldGrid>().GetCellPosition(Unit(id).Position) is var cell ? new(cell.X, cell.Y) : default;

    /// <summary>
    /// A copy of the field keeps this snapshot as it is when the test edits an entity afterwards.
    /// </summary>
    protected BattleUpdateModel Snapshot() =>
        new()
        {
            status = _status,
            entities = Json.Copy(_field),
            cast = [],
            fire = [],
            MaxStep = 1,
        };

    /// <summary>Plays one snapshot, and the tenth of a second that follows it.</summary>
    protected void Step(BattleCastModel cast = null, BattleFireModel fire = null, int frames = 5)
    {
        // With the default of 5 frames, one frame is a fiftieth of a second. Casts and hits are
        // not repeated by later steps.
        var snapshot = Snapshot();
        snapshot.cast = cast == null ? [] : [cast];
        snapshot.fire = fire == null ? [] : [fire];
        Model.Update(snapshot);
        _pair.Step(frames);
    }

    protected void Steps(int count)
    {
        for (int i = 0; i < count; i++)
            Step();
    }

    /// <summary>Creates an attack of the toadstool on the imp.</summary>
    protected static BattleCastModel Cast(int left, string ability = "melee") =>
        new()
        {
            uid = "blow",
            visualId = ability,
            ownerId = Toad,
            targetId = Imp,
            castUpdates = left,
            remainCastUpdates = left,
        };

    /// <summary>Creates a hit on the imp, and subtracts its damage from his health.</summary>
    protected BattleFireModel Fire(BattleAttackTarget hit, string uid = "tick", string ability = "thorns")
    {
        hit.Target = Imp;
        // Takes effect on the field at once. A hit with Damage 7 and Heal 2 lowers the health by
        // 5, even if the result is never played.
        Entity(Imp).Health += hit.Heal - hit.Damage - hit.DamageMagic;
        return new()
        {
            uid = uid,
            spellVisualId = ability,
            ownerId = Toad,
            targetId = Imp,
            dmgs = [hit],
        };
    }

    /// <summary>
    /// Subscribe before the step that should raise the signal, as earlier ones are not delivered
    /// again.
    /// </summary>
    protected List<T> Heard<T>()
        where T : IBattleSignal
    {
        List<T> heard = [];
        Bus.Subscribe<T>(heard.Add);
        return heard;
    }
}
