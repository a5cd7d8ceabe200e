namespace Korvo.App;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Settings.Models;
using Korvo.UnitAvatarMaking;

/// <summary>The project's services for character models and portraits.</summary>
sealed class ModelServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(11, c => c.Bind<SpecialReactiveProperty<ModelSettings>>(_ => new()).Lazy());
        order.At(14, c => c.Bind<ModelConstructor>());
        order.At(69, c => c.Bind<ModelLoader>());
        order.AtEnd(c => c.Bind<ModelOverrideData.Factory>());
        order.AtEnd(c => c.Install<PhotoStudioInitInstaller>());
    }
}
