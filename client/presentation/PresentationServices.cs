namespace Korvo.App;

using Korvo.Game.Controllers;

/// <summary>The project's services for cameras, sound and effects.</summary>
sealed class PresentationServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(27, c => c.Bind<SpriteController>().WithInterfaces());
    }
}
