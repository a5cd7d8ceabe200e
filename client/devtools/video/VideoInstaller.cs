namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>Adds the keys for recording videos in the city.</summary>
public sealed class VideoInstaller : Component, IInstaller
{
    public void Install(Container container)
    {
        container.Bind<CityCameraHelper>().WithInterfaces();
        container.Bind<UIVisibleChanger>().WithInterfaces();
    }
}
