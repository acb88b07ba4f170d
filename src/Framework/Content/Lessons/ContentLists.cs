namespace Veltrix.Content;

/// <summary>The voice-over files of one speaker.</summary>
public class CmStringList : List<string>;

/// <summary>The voice-over files of each speaker.</summary>
public class AudioList : Dictionary<string, CmStringList>;

/// <summary>The image file for each size, such as "85x85".</summary>
public class ImageList : Dictionary<string, string>;

/// <summary>Parameters by name. The values are int, string, double, or one or several <see cref="AnswerItem"/>.</summary>
public class BasicDictionary : Dictionary<string, object>;
