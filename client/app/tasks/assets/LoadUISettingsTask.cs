/*
 * Binds LoadAssetTask to the UI settings and their address; the base class does the loading.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Settings;

public sealed class LoadUISettingsTask(GameMessenger gameMessenger, SpecialReactiveProperty<UISettings> holder)
    : LoadAssetTask<UISettings>(gameMessenger, holder, ResourceConst.UI_SETTINGS_NAME);
