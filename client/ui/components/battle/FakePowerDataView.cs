namespace Korvo.UI;

using System.Globalization;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>
/// Shows an opponent's power. While the battle waits for the opponent, a random factor can hide the exact value.
/// </summary>
public sealed class FakePowerDataView : TextDataView
{
    [Authored("from")]
    float minRandomInclusiveValue;

    [Authored("to")]
    float maxRandomInclusiveValue;
    RemoteBattleModel _battle;

    [Inject]
    void Construct(RemoteBattleModel battle) => _battle = battle;

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;

        if (_battle.Status.Value == BattleStatus.WaitingForOpponent)
        {
            int power = Convert.ToInt32(obj, CultureInfo.InvariantCulture);
            obj = (int)(power * GameRandom.Range(minRandomInclusiveValue, maxRandomInclusiveValue));
        }
        base.SetOutput(obj);
    }
}
