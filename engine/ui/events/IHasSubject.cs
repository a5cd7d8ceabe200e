namespace Korvo.Engine;

/// <summary>
/// A component that shows a subject, such as a customer. When the subject changes, the buttons below it may look the
/// same, but <see cref="TapFilter"/> still gives the player time to read.
/// </summary>
public interface IHasSubject
{
    object Subject { get; }
}
