namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>What a battle needs for placing heroes on its field.</summary>
public sealed class BattleFieldServices : Component, IBattleServices
{
    void IBattleServices.AddTo(ServiceOrder order)
    {
        order.At(0, c => c.Bind<WorldGrid>().WithInterfaces());
        order.At(6, c => c.Bind<BattleUnitSource>().WithInterfaces());
        order.At(36, c => c.BindInstance(new ArmyForceCalculatorSet(new ArmyForceCalculator(), new ArmyForceCalculator())).Lazy());
    }
}
