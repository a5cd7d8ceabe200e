/*
 * Marks who wrote a chat message; an unset field reads as USER, which is 0.
 */
namespace Korvo.Remote;

public enum MessageType
{
    USER = 0,
    MODERATOR = 1,
}
