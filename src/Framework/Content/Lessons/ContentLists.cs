namespace Veltrix.Content;

/// <summary>The voice-over files of one speaker.</summary>
public class CmStringList : List<string>;

/// <summary>The voice-over files of each speaker.</summary>
public class AudioList : Dictionary<string, CmStringList>;

/// <summary>The image files of each size, such as "85x85".</summary>
public class ImageList : Dictionary<string, string>;

/// <summary>Parameters by their names: whole numbers, texts, doubles, and one or several <see cref="AnswerItem"/>.</summary>
public class BasicDictionary : Dictionary<string, object>;
