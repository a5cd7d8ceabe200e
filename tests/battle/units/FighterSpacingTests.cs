/*
 * Measures, in grid cells, how far the vertices of a fighter's meshes get from its feet in each
 * move, and reports bodies that leave their cell and weapons that reach too far or too short. The
 * sample queries describe fighters, Load turns a description into a figure, SetPose freezes it at
 * a moment of a move, and MeasureReach reads the posed bones. The first test gathers faults over
 * its whole run before it asserts. The second asserts nothing itself and saves pictures of
 * fighters opposite one neighbour. Both release a fighter's model before they load the next.
 */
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
    /// <summary>
    /// The length of a cell in world units. Reaches are divided by it, and the two figures in the
    /// pictures stand exactly this far apart.
    /// </summary>
    const float Cell = 1.43f;

    /// <summary>
    /// The maximum reach of a body, in cells from its feet. It is a little more than half a cell, because only horns
    /// and hats reach so far.
    /// </summary>
    const float MaxBodyReach = 0.56f,
        MaxBossReach = 0.62f;

    /// <summary>The maximum reach of a weapon that is only carried, so that it does not touch the neighbour.</summary>
    const float MaxCarriedReach = 0.8f;

    /// <summary>The minimum reach of a strike, so that it touches the neighbour's body.</summary>
    const float MinStrikeReach = 0.65f;

    /// <summary>The maximum reach of a strike, so that the weapon does not come out behind the neighbour.</summary>
    const float MaxStrikeReach = 1.25f;

    /// <summary>
    /// Moments are sampled at i / 20, so from 0 to 0.95. Keep the count even: the blow is read at
    /// index 10, which is exactly 0.5, whereas 21 samples would give 10 / 21, or about 0.48.
    /// </summary>
    const int MomentCount = 20;

    /// <summary>
    /// Attack is both the animator state to play and the key that selects the limits of the weapon,
    /// so it has to be "melee" or "range".
    /// </summary>
    sealed record SampleFighter(string Name, string Model, string Attack, bool IsWoman = false, bool IsBoss = false);

    [Fact]
    public void Fighters_stay_in_their_cells_and_their_attacks_just_reach_the_neighbour()
    {
        using var pair = new ClientServerPair().StartGame();
        var studio = new FigureStudio(pair);
        var faults = new List<string>();
        // The queries are lazy, so a fighter's model string is created only when the loop gets to
        // it.
        foreach (
            var fighter in GetMonsters(studio)
                .Concat(GetArmedHeroes(studio, "hero_5", "hero_9", "hero_12"))
                .Concat(GetDressedHeroes(studio))
        )
        {
            var figure = Load(studio, fighter);
            foreach (string move in (string[])["Idle", "Walk", "Stun", "heal", fighter.Attack])
            {
                // The list is needed because the measurements are read up to three times, and a
                // lazy query would pose and measure the figure again each time.
                var moments = Enumerable
                    .Range(0, MomentCount)
                    .Select(i => MeasureReach(figure, move, (float)i / MomentCount))
                    .ToList();
                Check("body", moments.Max(reach => reach.Body), 0, fighter.IsBoss ? MaxBossReach : MaxBodyReach);
                // A melee weapon may enter the neighbour's cell, and a shot or a heal may reach as
                // far as his feet. A weapon at 0.9 cells is therefore a fault in "Walk", but not
                // in "heal".
                float longest = move switch
                {
                    "melee" => MaxStrikeReach,
                    "range" or "heal" => 1,
                    _ => MaxCarriedReach,
                };
                Check("weapon", moments.Max(reach => reach.Weapon), 0, longest);
                // The blow has to land in the middle of the clip. Ahead is used instead of Weapon,
                // because a weapon swung far to the side would be long enough and still miss the
                // neighbour.
                if (move == "melee")
                    Check("blow", moments[MomentCount / 2].Ahead, MinStrikeReach, MaxStrikeReach);

                // Both limits are inclusive. A fault is noted instead of thrown, so that one run
                // lists the faults of every fighter.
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
        var studio = new FigureStudio(pair);
        // The 7 equals the number of poses per fighter below, and 280 by 220 is the size passed to
        // RenderFigures. Change them together.
        var sheet = new ContactSheet("fight duels", 7, 280, 220);
        var foe = Load(
            studio,
            new(
                "",
                studio.CreateModelString("hero_5", CreateItem("wpn_sword_warrior_02"), CreateItem("arm_shield_02")),
                "melee"
            )
        );
        // The figures stand half a cell, 0.715, to either side of this point. An unturned figure
        // looks along positive Z, so the foe is turned by 180 degrees to face the fighter.
        var home = foe.DummyObject.Transform.Position;
        foe.DummyObject.Transform.Position = home + new Vector3(0, 0, Cell / 2);
        foe.DummyObject.Transform.Euler = new(0, 180, 0);
        // A monster that exists as a boss and as a common enemy yields two samples of the same
        // name, of which the first is shown.
        var monsters = GetMonsters(studio).DistinctBy(one => one.Name);
        // The second word of the name is the weapon's id. Weapons whose first shape starts with
        // the same three characters count as one type.
        var heroes = GetArmedHeroes(studio, "hero_2")
            .DistinctBy(one => SampleFigures.Looks[one.Name.Split(' ')[1]].Shapes[0][..3]);
        foreach (var fighter in monsters.Concat(heroes))
        {
            var figure = Load(studio, fighter);
            figure.DummyObject.Transform.Position = home - new Vector3(0, 0, Cell / 2);
            // Each entry holds the fighter's move, its moment and the foe's move. The attack is
            // shown before, at and after the middle, and then with both striking at once.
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
                SetPose(figure, move, moment);
                SetPose(foe, answer, 0.5f);
                sheet.AddPicture(
                    move == "Idle" ? fighter.Name : $"{move} {moment}",
                    RenderFigures([figure, foe], 280, 220, yaw: 80, visibleHeight: 2.7f)
                );
            }
            figure.ReleaseModel();
        }
        sheet.Save();
    }

    /// <summary>
    /// A boss and a common enemy of the same look stay separate, because the boss is enlarged and
    /// has its own limit for the body.
    /// </summary>
    static IEnumerable<SampleFighter> GetMonsters(FigureStudio studio) =>
        from enemy in BuiltContent
            .Game.Tables.Enemies.Values.SelectMany(rounds => rounds)
            .SelectMany(round => round)
            .DistinctBy(x => (x.VisualId, x.IsBoss))
        let isShooter = BuiltContent.Game.CreateFighter(enemy, "").IsShooter
        select new SampleFighter(
            enemy.VisualId,
            studio.CreateModelString(enemy.VisualId),
            isShooter ? "range" : "melee",
            IsBoss: enemy.IsBoss
        );

    /// <summary>
    /// Combines every given hero with every weapon. The picture test splits the name at the space
    /// to find the weapon again, so keep this format.
    /// </summary>
    static IEnumerable<SampleFighter> GetArmedHeroes(FigureStudio studio, params string[] heroes) =>
        from hero in heroes
        from weapon in SampleFigures.Looks.All
        where weapon.Id.StartsWith("wpn_")
        let attack = LookPart.CreateParts(weapon)[0].AnimatorSuffix is "bow" or "crossbow" or "staff"
            ? "range"
            : "melee"
        select new SampleFighter(
            $"{hero} {weapon.Id}",
            studio.CreateModelString(hero, CreateItem(weapon.Id)),
            attack,
            SampleFigures.Looks[hero].IsWoman
        );

    /// <summary>Every hero as he is, and the largest hero in every helmet and armour.</summary>
    static IEnumerable<SampleFighter> GetDressedHeroes(FigureStudio studio) =>
        from look in SampleFigures.Looks.All
        where look.Kind == LookKind.Hero || look.Id.StartsWith("chr_helms") || look.Id.StartsWith("chr_body")
        let sword = CreateItem("wpn_sword_warrior_01")
        select new SampleFighter(
            look.Id,
            look.IsPerson
                ? studio.CreateModelString(look.Id, sword)
                : studio.CreateModelString("hero_9", sword, CreateItem(look.Id)),
            "melee",
            look.IsWoman
        );

    static DummyLoader Load(FigureStudio studio, SampleFighter fighter)
    {
        var figure = studio.LoadFigure(fighter.Model, fighter.IsWoman, ModelType.Battle);
        // The scale is multiplied, not replaced, so that a boss is measured in the size he has in
        // battle.
        if (fighter.IsBoss)
            figure.DummyObject.Transform.LocalScale *= BuiltContent.Game.Tables.Battle.BossSize;
        return figure;
    }

    /// <summary>
    /// Advancing by zero after Play keeps the figure at exactly this moment. Callers read the bones
    /// straight afterwards, without a frame in between.
    /// </summary>
    static void SetPose(DummyLoader figure, string move, float moment)
    {
        var animator = figure.DummyObject.GetComponent<Animator>();
        animator.Play(move, moment);
        animator.Advance(0);
    }

    /// <summary>Measures a pose. Fists count as weapons, because some units have no others.</summary>
    static (float Body, float Weapon, float Ahead) MeasureReach(DummyLoader figure, string move, float moment)
    {
        SetPose(figure, move, moment);
        var root = figure.DummyObject;
        Transform[] hands = [root.FindDescendant("HandL").Transform, root.FindDescendant("HandR").Transform];
        // The maxima start at zero, so a weapon that stays behind the figure has an Ahead of 0,
        // not a negative one.
        float body = 0;
        float weapon = 0;
        float ahead = 0;
        foreach (
            var part in root.GetComponentsInChildren<MeshRenderer>(includeInactive: false).Where(part => part.Enabled)
        )
        {
            // A mesh without bones follows its own transform, which then stands in as bone 0.
            // Whether a bone is held is found once per bone, not once per vertex.
            var bones = (part.Bones is [] ? [part.Transform] : part.Bones)
                .Select(bone => (bone.LocalToWorld, IsHeld: IsHeld(bone)))
                .ToArray();
            foreach (var corner in part.MorphedMesh.Vertices)
            {
                var at =
                    (Vector3.Transform(corner.Position, bones[corner.Bone].LocalToWorld) - root.Transform.Position)
                    / Cell;
                // Height is ignored: a corner at (0.3, 2, 0.4) is 0.5 cells away.
                float away = float.Hypot(at.X, at.Z);
                if (bones[corner.Bone].IsHeld)
                {
                    weapon = Math.Max(weapon, away);
                    // This is the world's Z axis, so the measured figure must not be turned.
                    ahead = Math.Max(ahead, at.Z);
                }
                else
                    body = Math.Max(body, away);
            }
        }
        return (body, weapon, ahead);

        // Climbs through the parents until it meets a hand or runs out of them, so fingers and
        // whatever hangs from a hand count as held.
        bool IsHeld(Transform bone) => bone != null && (hands.Contains(bone) || IsHeld(bone.Parent));
    }
}
