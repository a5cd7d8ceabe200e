namespace Korvo.LocalServer;

/// <summary>The stored text of a document is invalid. It is left unchanged, so that it can be repaired.</summary>
sealed class UnreadableDocumentException(DocumentKey key) : Exception($"{key} cannot be read.");
