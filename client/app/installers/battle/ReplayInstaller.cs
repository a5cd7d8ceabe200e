namespace Korvo.App;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>What only a battle that is watched again needs.</summary>
public sealed class ReplayInstaller : Component, IBattleServices
{
    void IBattleServices.AddTo(ServiceOrder order) => order.AtEnd(c => c.Bind<ReplayController>().WithInterfaces());
}
