namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A logo that the player can select for an emblem.</summary>
public sealed class ClanLogoContent(ContentReference logo)
{
    [Unused]
    CollectableItemDto _state;

    public ContentReference Logo => logo;
    public string LogoIcon { get; } = logo.ToString();
    public bool IsAvailable => _state?.IsReceived == true;
    public ClanLogoContent Self => this;

    [Unused]
    public void UpdateState(CollectableItemDto state) => _state = state;
}
