namespace Korvo.UI;

/// <summary>One line of a context menu, such as the one of a friend or a chat message.</summary>
public class BaseButton(string name, Action onClick)
{
    /// <summary>The key of its text.</summary>
    public string Name = name;
    public Action OnClick = onClick;

    /// <summary>Lets a list element be bound to the whole button.</summary>
    public BaseButton Self => this;

    /// <summary>Menus are made anew whenever something changes. What does the same as before is nothing new to the player.</summary>
    public override bool Equals(object other) =>
        other is BaseButton button && button.GetType() == GetType() && button.Name == Name && button.OnClick == OnClick;

    public override int GetHashCode() => HashCode.Combine(Name, OnClick);
}
