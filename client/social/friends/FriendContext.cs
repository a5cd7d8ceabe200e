namespace Korvo.Social;

using Korvo.Game.Player;
using Korvo.UI;

/// <summary>What all kinds of friends consult.</summary>
public sealed record FriendContext(Player Player, AvatarStorage Avatars, UIMessenger UIMessenger, CacheDataController Cache);
