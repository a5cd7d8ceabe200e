namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Engine;

/// <summary>What a battle needs for those who fight in it.</summary>
public sealed class BattleUnitServices : Component, IBattleServices
{
    void IBattleServices.AddTo(ServiceOrder order)
    {
        order.At(9, c => c.Bind<UnitsInBattle>().Lazy());
        // Whatever stands on the field lives in a container of its own.
        order.At(28, c => c.BindFactory<ServerBattleEntity.BattleEntityFactory, BattleEntityInstaller>());
        order.At(29, c => c.BindFactory<ServerBattleUnit.BattleUnitFactory, BattleUnitInstaller>());
        order.At(32, c => c.Install<MockInstaller>());
        order.At(55, c => c.Bind(_ => new SceneObject("FxRoot").Transform, "FxRootTransform"));
    }
}
