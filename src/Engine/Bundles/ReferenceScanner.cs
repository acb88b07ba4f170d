namespace Engine;

/// <summary>
/// Finds the references from a content file to other files, by the types of the fields that it sets. Errors in the file are ignored
/// here; they are reported when the file is loaded.
/// </summary>
internal sealed class ReferenceScanner(ContentTypes types, Action<string, Type> onReference)
{
    /// <summary>Scans a template, a scene, a design asset, or an object or component in one of them.</summary>
    public void Scan(ContentNode node)
    {
        Type? type = types.Find(node.Name, typeof(Component)) ?? types.Find(node.Name, typeof(DesignAsset));
        if (type is not null)
        {
            ScanRecord(type, node);
            return;
        }
        if (node["from"] is { } template)
        {
            onReference(template, typeof(SceneObject));
        }
        node.Children.ForEach(Scan);
    }

    private void ScanRecord(Type type, ContentNode node)
    {
        AuthoredType record = AuthoredType.Get(type);
        foreach (ContentAttribute attribute in node.Attributes)
        {
            if (record.Find(attribute.Name) is { } member)
            {
                ScanText(member.Type, attribute.Value);
            }
        }
        foreach (ContentNode child in node.Children)
        {
            if (record.Find(child.Name) is { } member)
            {
                ScanValue(member.Type, child);
            }
        }
    }

    private void ScanValue(Type type, ContentNode node)
    {
        if (node.Text.Length > 0)
        {
            ScanText(type, node.Text);
        }
        else if (AuthoredType.FindElementType(type) is { } element)
        {
            foreach (ContentNode item in node.Children)
            {
                ScanValue(item.Name == "Item" ? element : types.Find(item.Name, element) ?? element, item);
            }
        }
        else if (!ValueParser.CanRead(type))
        {
            ScanRecord(node["is"] is { } name && types.Find(name, type) is { } exactType ? exactType : type, node);
        }
    }

    private void ScanText(Type type, string text)
    {
        if (AuthoredType.FindElementType(type) is { } element)
        {
            foreach (string part in text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            {
                ScanText(element, part);
            }
        }
        else if (typeof(EngineObject).IsAssignableFrom(type) && text.Length > 0 && text != "none" && text[0] != '#')
        {
            (string path, string? component) = ReferenceReader.Split(text);
            bool isTemplate = ReferenceReader.IsInTemplate(type, path, component);
            onReference(isTemplate ? path.Split('/')[0] : path, isTemplate ? typeof(SceneObject) : type);
        }
    }
}
