/*
 * Binds the controllers for scene switching, sprites, flying resources and post-processing at
 * fixed positions in a shared service order, all but FlyResourceController together with their
 * interfaces.
 */
namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Presentation;

/// <summary>The project's services for cameras, sound and effects.</summary>
sealed class PresentationServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AddAt(21, c => c.Bind<ActiveSceneSwitchController>().WithInterfaces());
        order.AddAt(27, c => c.Bind<SpriteController>().WithInterfaces());
        order.AddAt(133, c => c.Bind<FlyResourceController>());
        order.AddAt(134, c => c.Bind<PostProcessController>().WithInterfaces());
    }
}
