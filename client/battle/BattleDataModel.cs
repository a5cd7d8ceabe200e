namespace Korvo.Battle.Model;

using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Whom the opponent may send onto the field, shown before a duel in an order that gives nothing away.
/// </summary>
public sealed class BattleDataModel
{
    readonly EnemyUnit.EnemyUnitFactory _enemyUnitFactory;
    readonly DynamicConfig _dynamicConfig;
    readonly int _limit;
    readonly List<EnemyUnit> _enemyUnitsList = [];

    public BattleDataModel(
        EnemyUnit.EnemyUnitFactory enemyUnitFactory,
        DynamicConfig dynamicConfig,
        BattleInviteCallbackModel battleInviteCallbackModel
    )
    {
        _enemyUnitFactory = enemyUnitFactory;
        _dynamicConfig = dynamicConfig;
        _limit = battleInviteCallbackModel.OpponentsLimit;
        UpdateData(battleInviteCallbackModel.OpponentsHand ?? []);
    }

    public List<EnemyUnit> EnemyUnitList => _enemyUnitsList;

    /// <summary>The mightiest of them, as many as may fight at a time.</summary>
    public IEnumerable<EnemyUnit> Squad => _enemyUnitsList.OrderByDescending(unit => unit.Power).Take(_limit);
    public int SquadPower => HeroRules.SquadPower(_enemyUnitsList.Select(unit => unit.Power), _limit);

    public EnemyUnit GetBattleUnit(string id) => _enemyUnitsList.Find(unit => unit.Id == id);

    public void UpdateData(List<BattleEntity> entities)
    {
        foreach (var entity in entities)
        {
            var unit = GetBattleUnit(entity.Id);
            if (unit == null)
            {
                unit = _enemyUnitFactory.Create();
                _enemyUnitsList.Add(unit);
            }
            unit.UpdateData(entity, _dynamicConfig);
        }
        _enemyUnitsList.Shuffle();
    }
}
