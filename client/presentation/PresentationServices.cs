namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Presentation;

/// <summary>The project's services for cameras, sound and effects.</summary>
sealed class PresentationServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.Add(21, c => c.Bind<ActiveSceneSwitchController>().WithInterfaces());
        order.Add(27, c => c.Bind<SpriteController>().WithInterfaces());
        order.Add(133, c => c.Bind<FlyResourceController>());
        order.Add(134, c => c.Bind<PostProcessController>().WithInterfaces());
    }
}
