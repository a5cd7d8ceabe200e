/*
 * Lines up two sides in a drawn battle, hits every unit twice and then checks, frame by frame, how
 * far the damage numbers cover health bars or each other. The test first rewrites the units in
 * `_entities`, hands them to the Model and plays some snapshots, so that the bars it looks up once
 * afterwards belong to the new line-up. Bars and numbers are both measured relative to the same
 * canvas, which makes their areas comparable.
 */
namespace Korvo.Tests.Battle;

using Korvo.App;
using Korvo.Battle;
using Korvo.Battle.UI;
using Korvo.Engine;
using Korvo.Remote;

/// <summary>Health bars and damage numbers stay readable, even if many units fight side by side.</summary>
public sealed class CloseCombatTests() : ScriptedBattleFixture(isDrawn: true)
{
    /// <summary>
    /// Units with an index below this stand in the front column of their side. The others start
    /// again at row 0 of the edge column.
    /// </summary>
    const int Rows = 6;

    /// <summary>In pixels.</summary>
    const float MaxOverlap = 6;

    [Fact]
    public void Damage_numbers_do_not_overlap_bars_or_each_other()
    {
        // Six units of each side stand face to face, and the others at the edges.
        var sides = new[]
        {
            _entities.FindAll(entity => !entity.IsMonster),
            _entities.FindAll(entity => entity.IsMonster),
        };
        foreach (var (column, side) in sides.Index())
        foreach (var (row, unit) in side.Index())
        {
            // Index 2 gives (5, 3) on the first side and (6, 3) on the second, so the two are
            // neighbours. Index 7 gives (1, 1) and (10, 1).
            unit.Position = row < Rows ? new(5 + column, row + 1) : new(1 + column * 9, row - Rows);
            unit.HealthMax = 3000;
            unit.Health = 3000;
            // Gives 0 to 3 auras: none at index 0 or 4, all three at index 3.
            unit.Auras =
            [
                .. new[] { "stun", "burn", "haste" }
                    .Take(row % 4)
                    .Select(id => new BattleEntityAura
                    {
                        Id = id,
                        VisualId = id,
                        LastTime = 0.5f,
                    }),
            ];
        }
        Model.RefreshCurrentStates(CreateSnapshot());
        PlaySnapshots(8);

        // Everybody is hit twice: the first time by a critical hit, whose number is separate.
        foreach (int damage in (int[])[384, 57])
            PlaySnapshot(
                fire: new()
                {
                    uid = $"{damage}",
                    spellVisualId = "thorns",
                    ownerId = Toad,
                    targetId = Imp,
                    dmgs =
                    [
                        .. _entities.Select(
                            (unit, i) =>
                                new BattleAttackTarget
                                {
                                    Target = unit.Id,
                                    Damage = damage + i,
                                    IsCrit = damage > 300,
                                }
                        ),
                    ],
                },
                frames: 2
            );

        var canvas = SceneObject.FindActiveComponents<BattleUiLinks>().Single().Transform;
        var bars = canvas
            .Object.GetComponentsInChildren<BattleUnitIndicators>(includeInactive: false)
            .Select(panel => panel.Object.FindDescendant("health").Rect)
            .ToList();
        for (int frame = 0; frame < 50; frame++)
        {
            _pair.Step();
            var numbers = canvas
                .Object.GetComponentsInChildren<FloatingNumber>(includeInactive: false)
                .Select(number => number.GetCoveredArea(canvas))
                .ToList();
            // Proves that there is something to compare, because the loop below passes if there
            // are no numbers. Later frames skip this, as numbers may have vanished by then.
            if (frame == 0)
                Assert.Equal(2 * _entities.Count, numbers.Count);

            var barAreas = bars.ConvertAll(bar => bar.GetBoundsIn(canvas));
            // Each number is compared with all bars and only with the numbers before it, so no
            // pair is checked twice and none against itself. The smaller side of the overlap
            // counts: 40 by 5 pixels passes, 40 by 8 fails.
            for (int i = 0; i < numbers.Count; i++)
                Assert.All(
                    barAreas.Concat(numbers.Take(i)).Select(numbers[i].Intersect),
                    overlap => Assert.InRange(Math.Min(overlap.Width, overlap.Height), 0, MaxOverlap)
                );

            if (frame == 8)
                _pair.ScreenCapture.SaveScreenshot(
                    Path.GetFullPath(
                        "../artifacts/pictures/fight crowd.png",
                        ContentBuilder.Program.FindContentFolder()
                    ),
                    () => _pair.Step()
                );
        }
    }
}
