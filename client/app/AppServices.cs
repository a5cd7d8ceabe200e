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
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.Add(1, c => c.Bind<ExitLogic>().WithInterfaces());
        order.Add(2, c => c.Bind<DeepLinkManager>().WithInterfaces());
        order.Add(6, c => c.Bind<SpecialReactiveProperty<GameConfig>>(_ => new()).Lazy());
        order.Add(7, c => c.Bind<SpecialReactiveProperty<AvatarConfig>>(_ => new()).Lazy());
        order.Add(8, c => c.Bind<SpecialReactiveProperty<UISettings>>(_ => new()).Lazy());
        order.Add(9, c => c.Bind<SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig>>(_ => new()).Lazy());
        // Contains empty tables until the configuration is loaded.
        order.Add(12, c => c.Bind<SpecialReactiveProperty<ClientConfigs>>(_ => new(new ClientConfigs())).Lazy());
        order.Add(13, c => c.Bind<SpecialReactiveProperty<CameraSettings>>(_ => new()).Lazy());
        order.Add(16, c => c.Bind<ContentSceneLoader>().WithInterfaces().Transient());
        order.Add(17, c => c.Bind<SceneManager>().WithInterfaces());
        order.Add(19, c => c.Bind<SceneTransitor>().Lazy());
        order.Add(20, c => c.Bind<SceneTransitorHelper>().Lazy());
        order.Add(22, c => c.Bind<TaskFactory>());
        order.Add(23, c => c.Bind<ProgressProvider>());
        order.Add(29, c => c.Bind<ApplicationFocusChecker>().WithInterfaces());
        order.Add(30, c => c.Bind<SpecialReactiveProperty<EnvironmentType>>(_ => new()).Lazy());
        order.Add(41, c => c.Bind<ConnectionChecker>().WithInterfaces());
        order.Add(46, c => c.Bind<NoConsentService>().WithInterfaces().Lazy());
        order.Add(47, c => c.Bind<PrefsStorageController>().WithInterfaces().Lazy());
        order.Add(68, c => c.Bind<ReplayList>());
        order.Add(105, c => c.Bind<ClientSettingsController>().WithInterfaces());
        order.Add(106, c => c.Bind<PerformanceController>().WithInterfaces());
        order.Add(188, c => c.Bind<VideoProductionMode>().WithInterfaces());
        order.Add(189, c => c.Bind<ShaderCache>().WithInterfaces());

        // The order does not matter.
        order.AddLast(c => c.Bind<LostConnection>());
    }
}
