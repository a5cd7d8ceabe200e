/*
 * Holds what the chat shows about a writer. ChatMessageFactory creates the card empty and then
 * fills it through the setters, which turn the server's ids into icons and an emblem.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The writer of a message.</summary>
public sealed class PersonCard(AvatarStorage avatarStorage, ClanHeraldicEntity.Factory heraldicFactory)
{
    public int loginId;
    public string name;
    public string AvatarIcon;
    public string Border;

    /// <summary>The emblem of the writer's clan; null without one.</summary>
    public ClanHeraldicEntity ClanHeraldic;

    public void SetAvatarId(string id) => AvatarIcon = avatarStorage.GetAvatarIcon(id);

    public void SetBorder(string id) => Border = avatarStorage.GetBorderIcon(id);

    /// <summary>
    /// A null record leaves ClanHeraldic as it was, so it does not clear an earlier emblem.
    /// </summary>
    public void SetHeraldic(ClanHeraldicDto dto)
    {
        if (dto != null)
            ClanHeraldic = heraldicFactory.Create(dto);
    }

    public sealed class Factory : Factory<PersonCard>;
}
