namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Engine;
using Korvo.Workshop;

public sealed class AttackRuleTests
{
    /// <summary>The first call sets the damage to 30 percent, and the second one to the rest.</summary>
    [Theory]
    [InlineData(10, 3, 7)]
    [InlineData(2, 1, 1)] // Neither part is empty.
    [InlineData(0, 0, 0)]
    public void Split_damage_deals_a_share_first_and_then_all_the_rest(int damage, int first, int second)
    {
        var hit = new AttackInfo { Damage = damage };
        Assert.Equal(first, hit.UpdateDamage(0.3f).Damage);
        Assert.Equal(second, hit.UpdateDamage(0.3f).Damage);
        Assert.True(hit.IsLastDamage);
    }

    /// <summary>The tables have a single delay for each ability, whatever weapon the unit holds.</summary>
    [Fact]
    public void Attack_animations_hit_at_the_configured_time()
    {
        var clips = AnimationFile.Read(
            File.ReadAllText(Path.Combine(ContentBuilder.Program.FindContentFolder(), "models/clips/figure.anim")),
            "figure"
        );
        var abilities = BuiltContent.ClientConfigs.AbilitiesConfig.Abilities.FindAll(ability =>
            !ability.IsPassiveAbility
        );
        foreach (var (name, animator) in clips.Animators.Where(x => x.Key.EndsWith("_battle")))
        foreach (var ability in abilities)
        {
            // In the tables, the time of a shot is when its projectile appears. It flies one step later.
            const float step = 0.1f;
            float timeInTables = ability.AnimationDelay[0];
            float expectedTime = ability.ProjectileFX == null ? timeInTables : timeInTables + step;

            var clip = animator.States.Single(state => state.Trigger == ability.Animations[0]).Clip;
            float timeInClip = clip.Events.Single(e => e.Method is "AnimationHitSignal" or "AnimationShotSignal").Time;
            Assert.True(
                Math.Abs(timeInClip - expectedTime) < 0.01f,
                $"{name}: {clip} hits with {ability} at {timeInClip}, not {expectedTime}"
            );
        }
    }
}
