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
        order.At(1, c => c.Bind<ExitLogic>().WithInterfaces());
        order.At(2, c => c.Bind<DeepLinkManager>().WithInterfaces());
        order.At(6, c => c.Bind<SpecialReactiveProperty<GameConfig>>(_ => new()).Lazy());
        order.At(7, c => c.Bind<SpecialReactiveProperty<AvatarConfig>>(_ => new()).Lazy());
        order.At(8, c => c.Bind<SpecialReactiveProperty<UISettings>>(_ => new()).Lazy());
        order.At(9, c => c.Bind<SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig>>(_ => new()).Lazy());
        order.At(12, c => c.Bind<SpecialReactiveProperty<ClientConfigs>>(_ => new(new())).Lazy());
        order.At(13, c => c.Bind<SpecialReactiveProperty<CameraSettings>>(_ => new()).Lazy());
        order.At(16, c => c.Bind<ContentSceneLoader>().WithInterfaces().Transient());
        order.At(17, c => c.Bind<SceneManager>().WithInterfaces());
        order.At(19, c => c.Bind<SceneTransitor>().Lazy());
        order.At(20, c => c.Bind<SceneTransitorHelper>().Lazy());
        order.At(22, c => c.Bind<TaskFactory>());
        order.At(23, c => c.Bind<ProgressProvider>());
        order.At(29, c => c.Bind<ApplicationFocusChecker>().WithInterfaces());
        order.At(30, c => c.Bind<SpecialReactiveProperty<EnvironmentType>>(_ => new()).Lazy());
        order.At(41, c => c.Bind<ConnectionChecker>().WithInterfaces());
        order.At(46, c => c.Bind<NoConsentService>().WithInterfaces().Lazy());
        order.At(47, c => c.Bind<PrefsStorageController>().WithInterfaces().Lazy());
        order.At(68, c => c.Bind<ReplayList>());
        order.At(105, c => c.Bind<ClientSettingsController>().WithInterfaces());
        order.At(106, c => c.Bind<PerformanceController>().WithInterfaces());
        order.At(188, c => c.Bind<VideoProductionMode>().WithInterfaces());
        order.At(189, c => c.Bind<ShaderCache>().WithInterfaces());

        order.AtEnd(c => c.Bind<LostConnection>());
    }
}
