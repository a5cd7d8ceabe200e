namespace Korvo.App;

using Korvo.GrindBattles;

/// <summary>The project's services for ladder, tower, labyrinth and expeditions.</summary>
sealed class ModeServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AddAt(77, c => c.Bind<GrindBattlesStorage>());

        order.AddLast(c => c.Bind<FastGrindLogic>());
    }
}
