namespace Korvo.Game.Social;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>One of the game's pages on the web, with the reward for the player's first visit.</summary>
public sealed class SocialMediaItem(PlayerAccountInfo accountInfo, ItemFactory itemFactory)
{
    SocialMediaDTO _serverData;

    public string Id => _serverData.Id;
    public string Icon => _serverData.Icon;
    public string GroupId => _serverData.GroupId;
    public string Url => _serverData.Url;
    public List<ItemBase> Rewards => ItemBase.CreateItems(itemFactory, _serverData.Reward);

    /// <summary>Whether to hide the reward: there is none, or the player has already received it.</summary>
    public bool IsHideReward => _serverData.Reward is null or [] || accountInfo.SocialMedia.Contains(Id);

    public void SetData(SocialMediaDTO serverData) => _serverData = serverData;
}
