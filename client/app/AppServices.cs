/*
 * Contributes the bindings for the start, scenes and settings to the ServiceOrder that
 * CommonInstaller passes in. CommonInstaller finds the class by reflection, calls AddTo once for
 * each installation, and binds the collected entries to the container only after all subsystems
 * have added theirs. The numbers therefore share one scale with those in classes such as
 * AccountServices, and changing one here also moves the service relative to theirs.
 */
namespace Korvo.App;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Replay;
using Korvo.SceneManagment;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Tasks;

/// <summary>The project's services for the start, the scenes and the settings.</summary>
sealed class AppServices : IProjectServices
{
    /// <summary>
    /// CommonInstaller creates the class with Activator.CreateInstance and no arguments, so it must
    /// keep a parameterless constructor.
    /// </summary>
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(1, c => c.Bind<ExitLogic>().WithInterfaces());
        // DeepLinkManager has an Initialize method but implements only IDisposable, so the
        // container does not call that method; InitDeepLinkTask does.
        order.AddAt(2, c => c.Bind<DeepLinkManager>().WithInterfaces());
        // ClientApplication resolves this holder before it starts the container, to subscribe the
        // change of server addresses before any configuration arrives.
        order.AddAt(6, c => c.Bind<SpecialReactiveProperty<GameConfig>>(_ => new()).Lazy());
        order.AddAt(7, c => c.Bind<SpecialReactiveProperty<AvatarConfig>>(_ => new()).Lazy());
        order.AddAt(8, c => c.Bind<SpecialReactiveProperty<UISettings>>(_ => new()).Lazy());
        order.AddAt(9, c => c.Bind<SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig>>(_ => new()).Lazy());
        // Contains empty tables until the configuration is loaded.
        order.AddAt(12, c => c.Bind<SpecialReactiveProperty<ClientConfigs>>(_ => new(new ClientConfigs())).Lazy());
        order.AddAt(13, c => c.Bind<SpecialReactiveProperty<CameraSettings>>(_ => new()).Lazy());
        // Transient, unlike the other bindings here: each request gets its own loader.
        order.AddAt(16, c => c.Bind<ContentSceneLoader>().WithInterfaces().Transient());
        order.AddAt(17, c => c.Bind<SceneManager>().WithInterfaces());
        order.AddAt(19, c => c.Bind<SceneTransitor>().Lazy());
        order.AddAt(20, c => c.Bind<SceneTransitorHelper>().Lazy());
        order.AddAt(22, c => c.Bind<TaskFactory>());
        order.AddAt(23, c => c.Bind<ProgressProvider>());
        order.AddAt(29, c => c.Bind<ApplicationFocusChecker>().WithInterfaces());
        order.AddAt(30, c => c.Bind<SpecialReactiveProperty<EnvironmentType>>(_ => new()).Lazy());
        order.AddAt(41, c => c.Bind<ConnectionChecker>().WithInterfaces());
        // AccountServices also uses 46, so a number need not be unique across subsystems.
        order.AddAt(46, c => c.Bind<NoConsentService>().WithInterfaces().Lazy());
        order.AddAt(47, c => c.Bind<PrefsStorageController>().WithInterfaces().Lazy());
        order.AddAt(68, c => c.Bind<ReplayList>());
        order.AddAt(105, c => c.Bind<ClientSettingsController>().WithInterfaces());
        order.AddAt(106, c => c.Bind<PerformanceController>().WithInterfaces());
        order.AddAt(188, c => c.Bind<VideoProductionMode>().WithInterfaces());
        order.AddAt(189, c => c.Bind<ShaderCache>().WithInterfaces());

        // The order does not matter.
        order.AddLast(c => c.Bind<LostConnection>());
    }
}
