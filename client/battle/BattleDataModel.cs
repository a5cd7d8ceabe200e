/*
 * Holds the opponent's units, filled from the invite's hand at construction and refreshed by later
 * UpdateData calls. Entities are matched to units by id: a known unit is updated in place, an
 * unknown one is created and added.
 */
namespace Korvo.Battle.Model;

using Korvo.Extensions;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The heroes that a human opponent can place.</summary>
public sealed class BattleDataModel
{
    readonly EnemyUnit.EnemyUnitFactory _enemyUnitFactory;
    readonly DynamicConfig _dynamicConfig;
    readonly List<EnemyUnit> _enemyUnitsList = [];

    public BattleDataModel(
        EnemyUnit.EnemyUnitFactory enemyUnitFactory,
        DynamicConfig dynamicConfig,
        BattleInviteCallbackModel battleInviteCallbackModel
    )
    {
        _enemyUnitFactory = enemyUnitFactory;
        _dynamicConfig = dynamicConfig;
        UpdateData(battleInviteCallbackModel.OpponentsHand ?? []);
    }

    /// <summary>
    /// This is the list itself, not a copy, so its order changes for holders with each UpdateData.
    /// </summary>
    public List<EnemyUnit> EnemyUnitList => _enemyUnitsList;

    public EnemyUnit GetBattleUnit(string id) => _enemyUnitsList.Find(unit => unit.Id == id);

    /// <summary>
    /// Removes nothing: if A and B are held, an update with B and C leaves A, B and C.
    /// </summary>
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

        // Their original order could reveal something about the opponent's plans.
        _enemyUnitsList.Shuffle();
    }
}
