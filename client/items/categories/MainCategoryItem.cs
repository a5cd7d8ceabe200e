namespace Korvo.Items;

using Korvo.Game.DTO;

/// <summary>One tab of a list with its sub-categories.</summary>
public class MainCategoryItem
{
    public CategoryTemplateDTO Config;
}
