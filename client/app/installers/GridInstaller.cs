namespace Korvo.App;

using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>The arena's cells, as the battle counts them and as they are seen.</summary>
public sealed class GridInstaller : Component, IInstaller
{
    GridVisualManager gridVisualManager;

    public void Install(Container container)
    {
        container.Bind<WorldGrid>().WithInterfaces();
        container.BindInstance(gridVisualManager);
    }
}
