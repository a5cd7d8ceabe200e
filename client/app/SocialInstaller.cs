namespace Korvo.App;

using Korvo.Engine;
using Korvo.Social;

/// <summary>The ways to sign in; the controller sees them in this order.</summary>
public sealed class SocialInstaller : IInstaller
{
    public void Install(Container container)
    {
        container.Bind<Guest>().WithInterfaces().Lazy();
        container.Bind<SocialAuthenticationController>().WithInterfaces();
    }
}
