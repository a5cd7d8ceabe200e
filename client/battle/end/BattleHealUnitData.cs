/*
 * Expresses the health before and after healing as fractions of the maximum, and moves
 * HealProgress from one to the other with a timer that uses the duration and easing of the
 * experience bar.
 */
namespace Korvo.Battle;

using Korvo.Battle.Model;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>The health that a hero has regained after a battle. It is shown by an animated bar.</summary>
public sealed class BattleHealUnitData(UnitDeckSlotModel unitDeckSlotModel, UnitHealModel unitHealModel) : IDisposable
{
    Timer _timerUnit;

    /// <summary>
    /// Stays 0 until the timer first reports progress; HealthProgressBeforeHeal gives the starting
    /// fraction without it.
    /// </summary>
    public SpecialReactiveProperty<float> HealProgress { get; } = new(0);
    public float HealthProgressBeforeHeal => ToFraction(HealthBefore);
    public int HealthBefore => unitHealModel.HealthBefore;
    public int HealthAfter => unitHealModel.HealthAfter;
    public int HealValue => HealthAfter - HealthBefore;
    public bool IsNeedShowHealText => HealthBefore < HealthAfter;

    public string VisualId => unitDeckSlotModel.VisualId;
    public int MaxHealth => unitDeckSlotModel.MaxHealth;
    public int Level => unitDeckSlotModel.Level;
    public Rarity Rarity => unitDeckSlotModel.Rarity;
    public AvatarSourceData Avatar => unitDeckSlotModel.BattleAvatarData;
    public int GearScore => unitDeckSlotModel.GearScore;
    public string ClassIcon => unitDeckSlotModel.ClassRole?.VisualIcon;

    /// <summary>
    /// Going from 40 to 100 health out of 200, half the time is eased to 0.75, which gives 85
    /// health and a progress of 0.425.
    /// </summary>
    public void AnimateExpProgressBar() =>
        _timerUnit = Timer.StartTimer(
            BattleExpRewardUnitData.BarTime,
            time => HealProgress.Value = ToFraction(HealthBefore + BattleExpRewardUnitData.Ease(time) * HealValue)
        );

    public void Dispose() => _timerUnit?.Dispose();

    /// <summary>
    /// The float parameter prevents integer division, and the minimum of 1 prevents division by
    /// zero.
    /// </summary>
    float ToFraction(float health) => health / Math.Max(MaxHealth, 1);
}
