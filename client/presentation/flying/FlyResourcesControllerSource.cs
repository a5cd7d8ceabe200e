namespace Korvo.UI;

using Korvo.Presentation;

/// <summary>"FlyResources"</summary>
public sealed class FlyResourcesControllerSource(FlyResourceController controller)
    : DataSource<FlyResourceController>(controller);
