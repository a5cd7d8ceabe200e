namespace Korvo.UI;

using Korvo.Presentation;

/// <summary>The data root "FlyResources": the rewards that are flying to their counters.</summary>
public sealed class FlyResourcesControllerSource(FlyResourceController controller)
    : DataSource<FlyResourceController>(controller);
