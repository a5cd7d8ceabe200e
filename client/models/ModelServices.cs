/*
 * Registers the settings holder, constructor, loader, override factory and photo studio installer
 * for character models, the first three at fixed positions in the service order and the others
 * through AddLast.
 */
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
        order.AddAt(11, c => c.Bind<SpecialReactiveProperty<ModelSettings>>(_ => new()).Lazy());
        order.AddAt(14, c => c.Bind<ModelConstructor>());
        order.AddAt(69, c => c.Bind<ModelLoader>());
        order.AddLast(c => c.Bind<ModelOverrideData.Factory>());
        order.AddLast(c => c.Install<PhotoStudioInitInstaller>());
    }
}
