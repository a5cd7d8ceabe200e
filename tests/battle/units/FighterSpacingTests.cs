namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.LocalServer;
using static FigureStudio;

/// <summary>
/// The simulator keeps units one cell apart. They do not overlap if each body stays in its cell, so this measures every
/// vertex of every mesh. The pictures "fight duels" in artifacts/pictures show the same.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class FighterSpacingTests
{
    const float Cell = 1.43f;

    /// <summary>
    /// The maximum reach of a body, in cells from its feet. It is a little more than half a cell, because only horns
    /// and hats reach so far.
    /// </summary>
    const float Body = 0.56f,
        BodyOfBoss = 0.62f;

    /// <summary>The maximum reach of a weapon that is only carried, so that it does not touch the neighbour.</summary>
    const float Carried = 0.8f;

    /// <summary>The minimum reach of a strike, so that it touches the neighbour's body.</summary>
    const float Touching = 0.65f;

    /// <summary>The maximum reach of a strike, so that the weapon does not come out behind the neighbour.</summary>
    const float Through = 1.25f;

    const int Moments = 20;

    sealed record Entrant(string Name, string Model, string Attack, bool IsWoman = false, bool IsBoss = false);

    [Fact]
    public void Fighters_stay_in_their_cells_and_their_attacks_just_reach_the_neighbour()
    {
        using var pair = new ClientServerPair().StartGame();
        var room = new FigureStudio(pair);
        var faults = new List<string>();
        foreach (var fighter in Monsters(room).Concat(Armed(room, "hero_5", "hero_9", "hero_12")).Concat(Dressed(room)))
        {
            var figure = Load(room, fighter);
            foreach (string move in (string[])["Idle", "Walk", "Stun", "heal", fighter.Attack])
            {
                var moments = Enumerable
                    .Range(0, Moments)
                    .Select(i => ReachOf(figure, move, (float)i / Moments))
                    .ToList();
                Check("body", moments.Max(reach => reach.Body), 0, fighter.IsBoss ? BodyOfBoss : Body);
                float longest = move switch
                {
                    "melee" => Through,
                    "range" or "heal" => 1,
                    _ => Carried,
                };
                Check("weapon", moments.Max(reach => reach.Weapon), 0, longest);
                if (move == "melee")
                    Check("blow", moments[Moments / 2].Ahead, Touching, Through);

                void Check(string what, float cells, float least, float most)
                {
                    if (cells < least || cells > most)
                        faults.Add($"{fighter.Name}, {move}: the {what} reaches {cells:0.00} cells");
                }
            }
            figure.ReleaseModel();
        }
        Assert.True(faults is [], string.Join('\n', faults));
    }

    [Fact]
    public void Pictures_show_every_monster_and_weapon_type_against_a_neighbour()
    {
        using var pair = new ClientServerPair(isDrawn: true).StartGame();
        var room = new FigureStudio(pair);
        var sheet = new ContactSheet("fight duels", 7, 280, 220);
        var foe = Load(
            room,
            new(
                "",
                room.CreateModelString("hero_5", CreateItem("wpn_sword_warrior_02"), CreateItem("arm_shield_02")),
                "melee"
            )
        );
        var home = foe.DummyObject.Transform.Position;
        foe.DummyObject.Transform.Position = home + new Vector3(0, 0, Cell / 2);
        foe.DummyObject.Transform.Euler = new(0, 180, 0);
        var monsters = Monsters(room).DistinctBy(one => one.Name);
        var heroes = Armed(room, "hero_2")
            .DistinctBy(one => SampleFigures.Looks[one.Name.Split(' ')[1]].Shapes[0][..3]);
        foreach (var fighter in monsters.Concat(heroes))
        {
            var figure = Load(room, fighter);
            figure.DummyObject.Transform.Position = home - new Vector3(0, 0, Cell / 2);
            var moments = new[]
            {
                ("Idle", 0, "Idle"),
                (fighter.Attack, 0.35f, "Idle"),
                (fighter.Attack, 0.5f, "Idle"),
                (fighter.Attack, 0.63f, "Idle"),
                (fighter.Attack, 0.5f, "melee"),
                ("Walk", 0, "Stun"),
                ("Death", 0.9f, "Idle"),
            };
            foreach (var (move, moment, answer) in moments)
            {
                Pose(figure, move, moment);
                Pose(foe, answer, 0.5f);
                sheet.AddPicture(
                    move == "Idle" ? fighter.Name : $"{move} {moment}",
                    RenderFigures([figure, foe], 280, 220, yaw: 80, visibleHeight: 2.7f)
                );
            }
            figure.ReleaseModel();
        }
        sheet.Save();
    }

    static IEnumerable<Entrant> Monsters(FigureStudio room) =>
        from enemy in BuiltContent
            .Game.Tables.Enemies.Values.SelectMany(rounds => rounds)
            .SelectMany(round => round)
            .DistinctBy(x => (x.VisualId, x.IsBoss))
        let isShooter = BuiltContent.Game.CreateFighter(enemy, "").IsShooter
        select new Entrant(
            enemy.VisualId,
            room.CreateModelString(enemy.VisualId),
            isShooter ? "range" : "melee",
            IsBoss: enemy.IsBoss
        );

    static IEnumerable<Entrant> Armed(FigureStudio room, params string[] heroes) =>
        from hero in heroes
        from weapon in SampleFigures.Looks.All
        where weapon.Id.StartsWith("wpn_")
        let attack = LookPart.CreateParts(weapon)[0].AnimatorSuffix is "bow" or "crossbow" or "staff"
            ? "range"
            : "melee"
        select new Entrant(
            $"{hero} {weapon.Id}",
            room.CreateModelString(hero, CreateItem(weapon.Id)),
            attack,
            SampleFigures.Looks[hero].IsWoman
        );

    /// <summary>Every hero as he is, and the largest hero in every helmet and armour.</summary>
    static IEnumerable<Entrant> Dressed(FigureStudio room) =>
        from look in SampleFigures.Looks.All
        where look.Kind == LookKind.Hero || look.Id.StartsWith("chr_helms") || look.Id.StartsWith("chr_body")
        let sword = CreateItem("wpn_sword_warrior_01")
        select new Entrant(
            look.Id,
            look.IsPerson
                ? room.CreateModelString(look.Id, sword)
                : room.CreateModelString("hero_9", sword, CreateItem(look.Id)),
            "melee",
            look.IsWoman
        );

    static DummyLoader Load(FigureStudio room, Entrant fighter)
    {
        var figure = room.LoadFigure(fighter.Model, fighter.IsWoman, ModelType.Battle);
        if (fighter.IsBoss)
            figure.DummyObject.Transform.LocalScale *= BuiltContent.Game.Tables.Battle.BossSize;
        return figure;
    }

    static void Pose(DummyLoader figure, string move, float moment)
    {
        var animator = figure.DummyObject.GetComponent<Animator>();
        animator.Play(move, moment);
        animator.Advance(0);
    }

    /// <summary>Measures a pose. Fists count as weapons, because some units have no others.</summary>
    static (float Body, float Weapon, float Ahead) ReachOf(DummyLoader figure, string move, float moment)
    {
        Pose(figure, move, moment);
        var root = figure.DummyObject;
        Transform[] hands = [root.FindDescendant("HandL").Transform, root.FindDescendant("HandR").Transform];
        float body = 0;
        float weapon = 0;
        float ahead = 0;
        foreach (
            var part in root.GetComponentsInChildren<MeshRenderer>(includeInactive: false).Where(part => part.Enabled)
        )
        {
            var bones = (part.Bones is [] ? [part.Transform] : part.Bones)
                .Select(bone => (bone.LocalToWorld, IsHeld: IsHeld(bone)))
                .ToArray();
            foreach (var corner in part.MorphedMesh.Vertices)
            {
                var at =
                    (Vector3.Transform(corner.Position, bones[corner.Bone].LocalToWorld) - root.Transform.Position)
                    / Cell;
                float away = float.Hypot(at.X, at.Z);
                if (bones[corner.Bone].IsHeld)
                {
                    weapon = Math.Max(weapon, away);
                    ahead = Math.Max(ahead, at.Z);
                }
                else
                    body = Math.Max(body, away);
            }
        }
        return (body, weapon, ahead);

        bool IsHeld(Transform bone) => bone != null && (hands.Contains(bone) || IsHeld(bone.Parent));
    }
}
