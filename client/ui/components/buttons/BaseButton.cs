namespace Korvo.UI;

/// <summary>An entry of a context menu, such as the menu of a friend or of a chat message.</summary>
public class BaseButton(string name, Action onClick)
{
    /// <summary>The text key of the label.</summary>
    public string Name = name;
    public Action OnClick = onClick;

    /// <summary>Lets data paths refer to the button itself.</summary>
    public BaseButton Self => this;

    /// <summary>
    /// Buttons with the same text and action are equal. Menus are rebuilt after every change, and an equal button must
    /// not be treated as a new one.
    /// </summary>
    public override bool Equals(object other) =>
        other is BaseButton button && button.GetType() == GetType() && button.Name == Name && button.OnClick == OnClick;

    public override int GetHashCode() => HashCode.Combine(Name, OnClick);
}
