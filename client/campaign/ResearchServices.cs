namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Technology;

/// <summary>The project's services for research.</summary>
sealed class ResearchServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(138, c => c.Bind<TechnologyController>());
        order.AtEnd(c => c.Bind<TechnologyItem.TechnologyItemFactory>());
    }
}
