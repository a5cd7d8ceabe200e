/*
 * Initializes social sign-in and completes at once; the tasks that request a token read their
 * credential from the same controller.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Social;

public sealed class SocialInitTask(GameMessenger gameMessenger, SocialAuthenticationController socialAuthentication)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        socialAuthentication.Initialize();
        TaskComplete();
    }
}
