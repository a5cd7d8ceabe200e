namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "AvatarStorage": the portraits and frames that players can choose.</summary>
public sealed class AvatarStorageSource(AvatarStorage avatarStorage) : DataSource<AvatarStorage>(avatarStorage);
