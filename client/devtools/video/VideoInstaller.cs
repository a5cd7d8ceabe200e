namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>The keys for those who film the town.</summary>
public sealed class VideoInstaller : Component, IInstaller
{
    public void Install(Container container)
    {
        container.Bind<CityCameraHelper>().WithInterfaces();
        container.Bind<UIVisibleChanger>().WithInterfaces();
    }
}
