namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"AvatarStorage": portraits and frames.</summary>
public sealed class AvatarStorageSource(AvatarStorage avatarStorage) : DataSource<AvatarStorage>(avatarStorage);
