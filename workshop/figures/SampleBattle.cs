/*
 * Starts a battle on the local server with a plan built here, and gives access to the client's
 * view of it. The constructor sends the plan, waits for the arena and takes its service container,
 * from which Units, Status and GetService read. StartFight comes afterwards: it places the heroes
 * and confirms the placement on the server, then waits until the client reports the fight.
 */
namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// A battle of eight heroes against eight monsters in the real arena, with every kind of weapon and monster. The heroes
/// are placed automatically.
/// </summary>
public sealed class SampleBattle
{
    const string Mission = "camp_1_2";

    static readonly (string Hero, string Weapon)[] Heroes =
    [
        ("hero_3", "wpn_hammer_tank_01"),
        ("hero_2", "wpn_greatsword_warrior_01"),
        ("hero_5", "wpn_spear_warrior_01"),
        ("hero_8", "wpn_knife_assassin_01"),
        ("hero_1", "wpn_bow_archer_01"),
        ("hero_7", "wpn_crossbow_archer_01"),
        ("hero_4", "wpn_staff_mage_01"),
        ("hero_6", "wpn_staff_healer_01"),
    ];

    /// <summary>
    /// The first entry becomes the boss in CreatePlan, so the order matters. The constructor waits
    /// for as many ready units as there are entries.
    /// </summary>
    static readonly string[] Monsters =
    [
        "king_morel",
        "toadstool",
        "puffball",
        "imp",
        "coal_imp",
        "cobble",
        "wisp",
        "bogling",
    ];

    readonly ClientServerPair _pair;

    /// <summary>Opens the arena, and waits until the monsters are there.</summary>
    /// <param name="toughness">The factor by which the health of all units is multiplied.</param>
    public SampleBattle(ClientServerPair pair, int toughness = 1)
    {
        _pair = pair;
        pair.RunTurn(turn => turn.StartBattle(CreatePlan(turn, toughness)));
        pair.WaitUntil(() => SceneObject.FindActiveComponents<DummyPool>().Length > 0, "the arena");
        // Units resolves its service from this container, so it must be set before the next wait.
        Services = SceneObject.FindActiveComponents<DummyPool>()[0].Object.Scene.Container;
        // The heroes are not placed until StartFight, so the ready units counted here are the
        // monsters.
        pair.WaitUntil(
            () => Units.Count(unit => unit.BodyNode.GetComponent<Animator>().IsReady) == Monsters.Length,
            "the monsters"
        );
        pair.Step(150); // Time for everything else that starts with the arena.
    }

    public Container Services { get; }

    public IEnumerable<IBattleUnit> Units => GetService<UnitsInBattle>().Units.Values;

    public BattleStatus Status => GetService<RemoteBattleModel>().Status.Value;

    public T GetService<T>() => Services.Resolve<T>();

    /// <summary>Places the heroes, and waits until the fight begins.</summary>
    public SampleBattle StartFight(int speed = 1)
    {
        RunOnServer((battle, side) => battle.Grid.PlaceUnits(side.Heroes));
        _pair.Step(40); // Lets the heroes appear.
        RunOnServer(
            (battle, side) =>
            {
                battle.SetSpeed(speed);
                battle.ConfirmPlacement(side);
            }
        );
        // Status comes from the client's model, so this waits until the change on the server has
        // reached the client.
        _pair.WaitUntil(() => Status == BattleStatus.Update, "the fight");
        return this;
    }

    /// <summary>
    /// Looks up the player's current battle anew for each call, and runs the action on it within a
    /// turn.
    /// </summary>
    void RunOnServer(Action<LocalServer.Battle, Side> action) =>
        _pair.RunTurn(turn => turn.Server.Battles.FindCurrentBattle(turn.Player).Execute(turn.Player, action));

    static BattlePlan CreatePlan(Turn turn, int toughness)
    {
        const int level = 5;
        var heroes = Heroes.Select(x =>
        {
            // Works on a copy, so that the level, star and gear of the sample do not alter the
            // hero in the account.
            var hero = Json.Copy(turn.Account.Heroes.Find(owned => owned.TemplateId == x.Hero));
            // Heroes names weapons by their look, so the artifact's key is found through its
            // VisualId. First throws if no artifact has that look.
            List<InventoryItemDto> worn =
            [
                new() { TemplateId = turn.Config.ArtifactsMap.First(item => item.Value.VisualId == x.Weapon).Key },
            ];
            hero.Level = level;
            hero.Star = 4;
            // Needs the level and star set above, and must run before CreateFighter turns the hero
            // into a fighter.
            HeroRules.UpdateHero(hero, worn, turn.Content.Tables, turn.Config);
            return Toughen(turn.Content.CreateFighter(hero, worn));
        });
        var monsters = Monsters.Select(id =>
            Toughen(
                turn.Content.CreateFighter(
                    new()
                    {
                        VisualId = id,
                        Level = level,
                        IsBoss = id == Monsters[0],
                    },
                    id
                )
            )
        );
        var plan = turn.Content.CreateBattlePlan(
            turn.Config.GetMission(Mission),
            new(turn.Player, [.. heroes], Heroes.Length),
            "sparring",
            seed: 1
        );
        // Keeps the mission's first round alone and replaces its enemies, so the battle has one
        // round however many the mission defines.
        return plan with { Rounds = [plan.Rounds[0] with { Enemies = [.. monsters] }] };

        Fighter Toughen(Fighter fighter) => fighter with { Health = fighter.Health * toughness };
    }
}
