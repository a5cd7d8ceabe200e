/*
 * Binds LoadAssetTask to the avatar configuration and its address; the base class does the
 * loading.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Settings;

public sealed class LoadAvatarConfigTask(GameMessenger gameMessenger, SpecialReactiveProperty<AvatarConfig> holder)
    : LoadAssetTask<AvatarConfig>(gameMessenger, holder, ResourceConst.AVATAR_CONFIG_NAME);
