namespace Korvo.Social;

/// <summary>Another player, as the friends screen shows him.</summary>
public abstract class BaseFriendEntity;
