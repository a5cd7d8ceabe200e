namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Technology;

/// <summary>The project's services for research.</summary>
sealed class ResearchServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // The number determines the position among all services of the project.
        order.AddAt(138, c => c.Bind<TechnologyController>());
        order.AddLast(c => c.Bind<TechnologyItem.TechnologyItemFactory>());
    }
}
