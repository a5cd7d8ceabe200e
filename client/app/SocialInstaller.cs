/*
 * Registers the sign-in services under their interfaces, so that their users need not name a
 * concrete class.
 */
namespace Korvo.App;

using Korvo.Engine;
using Korvo.Social;

/// <summary>Binds the sign-in methods, in the order in which the controller receives them.</summary>
public sealed class SocialInstaller : IInstaller
{
    public void Install(Container container)
    {
        // Unlike the bindings below, these three are lazy.
        container.Bind<NoAppleSignIn>().WithInterfaces().Lazy();
        container.Bind<NoGoogleSignIn>().WithInterfaces().Lazy();
        container.Bind<NoWebView>().WithInterfaces().Lazy();

        // The order from here down is significant: moving a line changes the order in which the
        // controller receives the methods.
        container.Bind<Guest>().WithInterfaces();
        container.Bind<GoogleOAuth>().WithInterfaces();
        container.Bind<GoogleNative>().WithInterfaces();
        container.Bind<AppleIdNative>().WithInterfaces();
        container.Bind<AppleOAuth>().WithInterfaces();
        container.Bind<SteamOAuth>().WithInterfaces();
        container.Bind<SteamNative>().WithInterfaces();
        container.Bind<FacebookOAuth>().WithInterfaces();
        container.Bind<VKOAuth>().WithInterfaces();
        container.Bind<PlatformOAuth>().WithInterfaces();
        container.Bind<OAuthStatusWaiter>().WithInterfaces();
        // Bound last, after the methods that it receives.
        container.Bind<SocialAuthenticationController>().WithInterfaces();
    }
}
