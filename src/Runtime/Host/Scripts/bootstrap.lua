-- Tells the loader which bundle holds which script file. Runs before any script of the game, so it may use only the script
-- API and plain Lua.

if not PLATFORM_EDITOR then
    local EncryptMgr, GameRoot = EncryptMgr, GameRoot
    local Application = Engine.Application
    local manifest_name = "LuaAssetBundle/LuaAssetBundle.lua"
    local cache_folder = Application.PersistentDataFolder .. "/" .. EncryptMgr.GetEncryptPath("BundleCache")

    local function read_manifest()
        local cached = cache_folder .. "/" .. EncryptMgr.GetEncryptPath(manifest_name)
        if Std.IO.File.Exists(cached) then
            return Std.IO.File.ReadAllText(cached)
        end
        local packaged = GameRoot.GetAliasResPath("AssetBundle/" .. manifest_name)
        if EncryptMgr.IsEncryptAsset() then
            return EncryptMgr.ReadEncryptFile(Application.StreamingAssetsFolder .. "/" .. packaged)
        end
        return StreamingAssets.ReadAllText(packaged)
    end

    local infos = assert(loadstring(read_manifest(), "@" .. manifest_name))().bundleInfos
    for name, info in pairs(infos) do
        if name:match("lua/.+") then
            local path = cache_folder .. "/" .. EncryptMgr.GetEncryptPath("LuaAssetBundle/" .. name .. "-" .. info.hash)
            if not Std.IO.File.Exists(path) then
                path = Application.StreamingAssetsFolder .. "/"
                    .. GameRoot.GetAliasResPath(("AssetBundle/LuaAssetBundle/%s-%s"):format(name, info.hash))
            end
            for _, file in ipairs(info.deps) do
                AddLuaBundle(file, path)
            end
        end
    end
end

AddLuaBundle = nil
