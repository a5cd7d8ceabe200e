namespace Korvo.App;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>Adds the services that only replays need.</summary>
public sealed class ReplayInstaller : Component, IBattleServices
{
    void IBattleServices.AddTo(ServiceOrder order) => order.AddLast(c => c.Bind<ReplayController>().WithInterfaces());
}
