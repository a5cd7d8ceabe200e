namespace Korvo.Game.Player.Categories;

using Korvo.Game.DTO;

/// <summary>One tab of a list, as the server describes it.</summary>
public class CategoryItem
{
    public CategoryTemplateDTO Config;
}
